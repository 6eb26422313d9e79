/*
 * Keeps a pooled copy of the player's figure on the preview stage and films it with the stage's
 * own camera. Selecting the avatar tab or entering the tutorial layout takes the same path: show
 * the stage, spawn the copy if needed, dress it, start the camera. SetLooks and SetClothes read
 * the current state from the avatar manager and have no effect before the first spawn.
 * StopRendering hides the stage but keeps the copy, while DespawnAvatar gives it back to its pool.
 */
namespace Fernhallow;

/// <summary>
/// Renders a copy of the player's figure for the preview in the wardrobe. The copy follows all changes of looks and clothes.
/// </summary>
public sealed class AvatarVisualizerController : Component
{
    private SceneObject? _Avatar;
    private AvatarController? _AvatarController;

    public static AvatarVisualizerController? Instance => Scenes.The<AvatarVisualizerController>();

    public required SceneObject _CharacterSpawnContainer { get; init; }
    public required SceneObject _Camera { get; init; }
    public Vector2 CharacterPosition { get; init; } = WardrobePreviews.Place;

    private static AvatarManager _AvatarManager => AvatarManager.Instance;

    public void OnAvatarTabSelected()
    {
        _CharacterSpawnContainer.Active = true;
        SpawnAvatar();
        SetLooks();
        SetClothes();
        // The camera starts last, when the figure already wears its current looks and clothes.
        _Camera.Active = true;
    }

    public void SpawnAvatar()
    {
        // A living copy is reused; one that has been destroyed is replaced by a new one from the
        // pool.
        if (_Avatar.Alive()) return;
        _Avatar = PoolManager.Instance.GetPrefabPool(PoolKeys.AvatarPrefab).Spawn(Vector2.Zero);
        _AvatarController = _Avatar.Get<AvatarController>();
        _Avatar.SetParent(_CharacterSpawnContainer, keepWorld: false);
        // Set after the change of parent, so that the figure stands at its place on the stage
        // wherever the pool had put it.
        _Avatar.Transform.Position = CharacterPosition;
        _Avatar.Transform.Angle = 0;
        // The stage lies outside the village, so the village's lighting is switched off for the
        // copy, and its halo with it.
        _Avatar.Get<AvatarMaterialController>()!.SetMaterials(false);
    }

    public void SetLooks() =>
        _AvatarController?.SetupAvatarLook(_AvatarManager.GetHairStyle(), _AvatarManager.GetHairColor(), _AvatarManager.GetSkinColor());

    public void SetClothes() => _AvatarController?.SetupAvatarClothes(_AvatarManager.SavedData.AvatarClothes);

    public void DespawnAvatar()
    {
        if (_Avatar.Alive()) PooledButtons.Return(PoolKeys.AvatarPrefab, _Avatar);
        _Avatar = null;
    }

    /// <summary>Stops rendering while the preview is hidden.</summary>
    public void StopRendering() => _Camera.Active = _CharacterSpawnContainer.Active = false;

    protected override void OnCreated()
    {
        _Camera.Active = false;
        Listen(() => AvatarTabSelect.OnAvatarTabSelected += OnAvatarTabSelected,
            () => AvatarTabSelect.OnAvatarTabSelected -= OnAvatarTabSelected);
        Listen(() => CharCustomatizationUI.OnTutorialLayoutActive += OnAvatarTabSelected,
            () => CharCustomatizationUI.OnTutorialLayoutActive -= OnAvatarTabSelected);
    }
}
