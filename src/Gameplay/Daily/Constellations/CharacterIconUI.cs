namespace Fernhallow;

/// <summary>Icon and name of a neighbour on the card of its star sign.</summary>
public sealed class CharacterIconUI : Component
{
    public const string PathInResources = "Daily/CharacterIcon";

    private string _speakerKey = "";
    private Label? _nameText;

    public Image? characterIconImage { get; init; }

    internal static SceneObject Compose()
    {
        var face = Ui.Image(default(Sprite), RectLayout.At(0, 0.5f, 62, 62));
        return new SceneObject("Neighbour")
        {
            Rect = RectLayout.Center(180, 74),
            Components = { new CharacterIconUI { characterIconImage = face.Get<Image>() } },
            Children = { face },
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
                var name = Ui.Text("", RectLayout.Fill(70), 22, FontWeight.Bold, TextAlign.Left);
                icon.Children.Add(name);
                (face._speakerKey, face._nameText) = (character.SpeakerKey, name.Label());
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

    /// <summary>The player can have renamed the neighbour since the window was last open.</summary>
    protected override void OnEnabled() => ShowName();

    private void ShowName() => _nameText?.Text = SpeakerNames.Of(_speakerKey);
}
