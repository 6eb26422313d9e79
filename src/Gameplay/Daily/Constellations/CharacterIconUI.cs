namespace Fernhallow;

/// <summary>Icon and name of a neighbour on the card of its star sign.</summary>
public sealed class CharacterIconUI : Component
{
    public const string PathInResources = "Daily/CharacterIcon";

    private CharactersData? _neighbour;

    public Image? characterIconImage { get; init; }
    public required Label NameText { get; init; }

    internal static SceneObject Compose()
    {
        var face = Ui.Image(default(Sprite), RectLayout.At(0, 0.5f, 62, 62));
        var name = Ui.Text("", RectLayout.Fill(70), 22, FontWeight.Bold, TextAlign.Left);
        return new SceneObject("Neighbour")
        {
            Rect = RectLayout.Center(180, 74),
            Components = { new CharacterIconUI { characterIconImage = face.Get<Image>(), NameText = name.Label() } },
            Children = { face, name },
        };
    }

    /// <summary>Fills a star sign's card with the icons of the given neighbours. The card's previous icons are removed.</summary>
    internal static void Fill(ConstellationObjectUI card, IReadOnlyList<CharactersData> characters, Template template)
    {
        foreach (var old in card.CharacterIconContainer.Children.ToArray()) old.Destroy();
        foreach (var character in characters)
        {
            var icon = template.Instantiate(card.CharacterIconContainer);
            if (icon.Get<CharacterIconUI>() is { } face)
            {
                face.SetupCharacterIcon(character.Icon);
                face._neighbour = character;
                face.ShowName();
            }
            else Log.Error($"❌ Character icon prefab {template.Name} does not have CharacterIconUI script attached.");
        }
    }

    public void SetupCharacterIcon(Sprite? icon)
    {
        if (characterIconImage == null) Log.Error("❌ CharacterIconUI does not have a reference to an Image component!");
        else if (icon == null) Log.Error("❌ Character icon is null!");
        else characterIconImage.Sprite = icon;
    }

    protected override void OnEnabled() => ShowName(); // the player may have renamed the neighbour since the window was last open

    private void ShowName()
    {
        if (_neighbour != null) NameText.Text = SpeakerNames.Of(_neighbour.SpeakerKey);
    }
}
