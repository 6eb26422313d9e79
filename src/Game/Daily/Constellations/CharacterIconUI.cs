/*
 * Builds a framed portrait of a neighbour and fills a constellation card with one portrait for
 * each character. Compose makes the object, with the face as a child to which the component
 * refers. Fill empties the card's container, instantiates a template for each character and hands
 * the icon to SetupCharacterIcon.
 */
namespace Fernhallow.Daily;

/// <summary>A neighbour's face beside its stars.</summary>
public sealed class CharacterIconUI : Component
{
    public const string PathInResources = "Daily/CharacterIcon";

    public Image? characterIconImage { get; init; }

    internal static SceneObject Compose()
    {
        var face = Ui.Picture(default(Picture), RectLayout.Center(58, 58));
        return new SceneObject("Neighbour")
        {
            Rect = RectLayout.Center(74, 74),
            Components =
            {
                new Image { Picture = Pictures.Get("ui-slot"), TakesTouches = false },
                new CharacterIconUI { characterIconImage = face.Get<Image>() },
            },
            Children = { face },
        };
    }

    /// <summary>Shows everybody who was born under a sign, in the place of whoever was there.</summary>
    internal static void Fill(ConstellationObjectUI card, IReadOnlyList<CharactersData> characters, Template template)
    {
        // Walks a copy, since destroying a child may change the collection it is in.
        foreach (var old in card.CharacterIconContainer.Children.ToArray()) old.Destroy();
        foreach (var character in characters)
        {
            var icon = template.Instantiate(card.CharacterIconContainer);
            if (icon.Get<CharacterIconUI>() is { } face) face.SetupCharacterIcon(character.Icon);
            else Log.Error($"❌ Character icon prefab {template.Name} does not have CharacterIconUI script attached.");
        }
    }

    public void SetupCharacterIcon(Picture? icon)
    {
        // A missing image or icon is logged and leaves the picture as it was, so one bad character
        // doesn't stop the rest of the card.
        if (characterIconImage == null) Log.Error("❌ CharacterIconUI does not have a reference to an Image component!");
        else if (icon == null) Log.Error("❌ Character icon is null!");
        else characterIconImage.Picture = icon;
    }
}
