/*
 * Switches the wardrobe's preview image between two textures, one for the player's figure and one
 * for the neighbours, as tabs are selected.
 */
namespace Fernhallow;

/// <summary>Shows the preview of the figure that is selected in the wardrobe.</summary>
public sealed class CharacterRenderController : Component
{
    public RenderTexture _AvatarRenderTexture { get; init; } = WardrobePreviews.Avatar;
    public RenderTexture _CharacterRenderTexture { get; init; } = WardrobePreviews.NeighbourTexture;
    public required RenderTextureImage _ImageVisualizer { get; init; }

    /// <summary>
    /// No method here calls Init, so the owner must do it, and just once: a second call would
    /// subscribe the handlers again.
    /// </summary>
    public void Init()
    {
        Listen(() => AvatarTabSelect.OnAvatarTabSelected += ShowAvatar, () => AvatarTabSelect.OnAvatarTabSelected -= ShowAvatar);
        Listen(() => CharacterTabSelect.OnCharacterTabSelected += ShowCharacter,
            () => CharacterTabSelect.OnCharacterTabSelected -= ShowCharacter);
    }

    private void ShowAvatar() => _ImageVisualizer.Texture = _AvatarRenderTexture;

    /// <summary>
    /// The neighbour itself does not matter here, because the neighbours share one texture.
    /// </summary>
    private void ShowCharacter(ForestCharacter visitor) => _ImageVisualizer.Texture = _CharacterRenderTexture;
}
