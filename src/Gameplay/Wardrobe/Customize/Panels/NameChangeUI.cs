namespace Fernhallow;

/// <summary>Gives the avatar or a neighbour another name.</summary>
public sealed class NameChangeUI : MenuWindow
{
    private ForestCharacter? _CharacterToChangeName;

    public static event Action<ForestCharacter>? OnConfirmNameChange;
    public static event Action<string>? OnAvatarConfirmName;

    public required InputField _NameInputField { get; init; }

    /// <summary>Stands there while nothing is typed: who gets no name is called that.</summary>
    public required Label NameWithout { get; init; }

    /// <summary>Whoever is about to be called something else.</summary>
    public required DialogFigure Portrait { get; init; }

    public bool IsAvatar { get; private set; }

    /// <summary>Over whatever asks for it; null when it is open already.</summary>
    public static NameChangeUI? Open() =>
        MenuController.Instance.ShowWindow(WindowIDs.CHANGE_NAME_WINDOW_ID, hideOtherWindows: false) as NameChangeUI;

    public void SetCharacter(ForestCharacter? visitor)
    {
        (_CharacterToChangeName, IsAvatar) = (visitor, false);
        if (visitor != null) Begin(visitor.Name, SpeakerNames.Escape(FirstNameOf(visitor)), visitor.CharacterData()?.TarnelCharacter);
    }

    public void SetAsAvatar()
    {
        IsAvatar = true;
        Begin(AvatarManager.Instance.SavedData.Name, AvatarManager.Shown(""), NarrativeAssets.GetCharacter(SnuvelSayDialog.PlayerName));
    }

    public void ConfirmNameChange()
    {
        var name = _NameInputField.Value.TrimEnd(); // one that was cut to its longest may end with a space
        if (IsAvatar)
        {
            AvatarManager.Instance.UpdateName(name);
            OnAvatarConfirmName.Raise(name);
        }
        else if (_CharacterToChangeName is { } visitor)
        {
            visitor.Name = string.IsNullOrWhiteSpace(name) ? FirstNameOf(visitor) : name;
            OnConfirmNameChange.Raise(visitor);
        }
        MenuController.Instance.GoBack();
    }

    protected override void OnStarted() => _NameInputField.Submitted += _ => ConfirmNameChange();

    /// <summary>Whom only a newer version knows keeps the name that it has.</summary>
    private static string FirstNameOf(ForestCharacter visitor) =>
        visitor.CharacterData() is { } own && own.ID == visitor.ID ? own.DefaultName : visitor.Name;

    private void Begin(string name, string without, ZeltCharacter? who)
    {
        Portrait.Show(who);
        NameWithout.Text = without;
        _NameInputField.Value = name;
        _NameInputField.Focus();
        _NameInputField.SelectAll(); // typing puts a new name in place of the old one
    }
}
