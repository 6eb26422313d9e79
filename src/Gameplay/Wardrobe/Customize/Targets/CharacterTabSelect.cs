/*
 * Shows one neighbour on a pooled tab, which CharCustomizeTab takes, fills through SetData and
 * returns when the page turns or the window closes. A click passes the stored neighbour to the
 * customization controller.
 */
namespace Fernhallow;

/// <summary>Tab that selects a neighbour in the wardrobe.</summary>
public sealed class CharacterTabSelect : Tab
{
    private CharactersData? _CharacterData;
    private ForestCharacter? _ForestCharacter;

    public static event Action<ForestCharacter>? OnCharacterTabSelected;

    public required Image _Outline { get; init; }
    public required Label _NameText { get; init; }
    public required Image _IconImage { get; init; }

    public CharactersData? CharacterData => _CharacterData;
    public ForestCharacter? ForestCharacter => _ForestCharacter;

    public override void SendButtonPressedEvent()
    {
        // Without a neighbour the click does nothing, because Show(null) would select the player's
        // figure.
        if (_ForestCharacter != null) CharCustomizeController.Instance.Show(_ForestCharacter);
    }

    public void SetData(CharactersData data, ForestCharacter visitor)
    {
        (_CharacterData, _ForestCharacter) = (data, visitor);
        _NameText.Text = visitor.DisplayName;
        _IconImage.Sprite = data.Icon;
        _Outline.Sprite = data.OutlineIcon;
        // A reused tab may still have the outline of its previous neighbour switched on.
        EnableOutline(false);
    }

    public void OnNameChange(ForestCharacter visitor)
    {
        // Several tabs can hear the same event, so the ID decides whose label changes.
        if (visitor.ID == _ForestCharacter?.ID) _NameText.Text = visitor.DisplayName;
    }

    public void EnableOutline(bool enable) => _Outline.Owner.Active = enable;

    internal static void RaiseSelected(ForestCharacter visitor) => OnCharacterTabSelected.Raise(visitor);

    protected override void OnCreated() =>
        Listen(() => NameChangeUI.OnConfirmNameChange += OnNameChange, () => NameChangeUI.OnConfirmNameChange -= OnNameChange);
}
