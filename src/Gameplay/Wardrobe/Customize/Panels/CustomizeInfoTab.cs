/*
 * Copies the facts about the neighbour selected in the wardrobe into the labels and images of the
 * profile. Selecting a neighbour's tab refreshes the whole profile, while a confirmed new name
 * replaces the name alone. The rename button hands the selected neighbour to the name window, and
 * the result comes back through that window's event.
 */
namespace Fernhallow;

/// <summary>Tab of the wardrobe with the profile of a neighbour. It is updated even while it is hidden.</summary>
public sealed class CustomizeInfoTab : Component
{
    public required Label _NameText { get; init; }
    public required LocalizedTextBase _NatureLocalizedText { get; init; }
    public required LocalizedTextBase _BirthdayLocalizedText { get; init; }
    public required LocalizedTextBase _DescriptionLocalizedText { get; init; }
    public required LocalizedTextBase _ConstelationLocalizedText { get; init; }
    public required Image _ConstallationArt { get; init; }
    public required Image _LikesImage { get; init; }
    public required Image _HatesImage { get; init; }
    public required LocalizedTextBase LikesText { get; init; }
    public required LocalizedTextBase HatesText { get; init; }

    /// <summary>
    /// The argument is not used: the neighbour is read from CharCustomizeController, so the profile
    /// shows the one that the controller holds when the event arrives.
    /// </summary>
    public void OnCharacterTabSelected(ForestCharacter visitor) => SetCharacterData();

    /// <summary>Shows the profile of the neighbour that is selected in the wardrobe.</summary>
    public void SetCharacterData()
    {
        // Without a selected neighbour or a characters manager, the profile keeps its present
        // content.
        if (CharCustomizeController.Instance.ForestCharacter is not { } visitor || CharactersManager.Instance is not { } all) return;
        var data = all.GetCharacterDataByID(visitor.ID);
        _NameText.Text = visitor.DisplayName;
        if (all.GetNatureByType(data.Nature) is { } nature) _NatureLocalizedText.Show(nature.TitleKey);
        _BirthdayLocalizedText.Show(data.BirthDateKey);
        _DescriptionLocalizedText.Show(data.DescriptionKey);
        // The name and the picture of the sign change together, or not at all if there is no data
        // for the type.
        if (all.GetConstellationDataByType(data.ConstellationType) is { } sign)
        {
            _ConstelationLocalizedText.Show(sign.NameKey);
            _ConstallationArt.Sprite = sign.ConstellationArt;
        }
        _LikesImage.Sprite = data.BelovedThigs.Icon;
        _HatesImage.Sprite = data.FearedThings.Icon;
        LikesText.Show(data.LikesKey);
        HatesText.Show(data.FearsKey);
    }

    public void OnNameCharacterNameChange(ForestCharacter visitor) => _NameText.Text = visitor.DisplayName;

    /// <summary>
    /// Open returns null if the window is already open; then no neighbour is passed, and the name
    /// being typed is not replaced.
    /// </summary>
    public void OnChangeNameButton() => NameChangeUI.Open()?.SetCharacter(CharCustomizeController.Instance.ForestCharacter);

    protected override void OnCreated()
    {
        Listen(() => CharacterTabSelect.OnCharacterTabSelected += OnCharacterTabSelected,
            () => CharacterTabSelect.OnCharacterTabSelected -= OnCharacterTabSelected);
        Listen(() => NameChangeUI.OnConfirmNameChange += OnNameCharacterNameChange,
            () => NameChangeUI.OnConfirmNameChange -= OnNameCharacterNameChange);
    }
}
