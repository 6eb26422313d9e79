namespace Fernhallow;

/// <summary>Window in which the player changes the name of the player's figure or of a neighbour.</summary>
public sealed class NameChangeUI : MenuWindow
{
    private ForestCharacter? _CharacterToChangeName;

    public static event Action<ForestCharacter>? OnConfirmNameChange;
    public static event Action<string>? OnAvatarConfirmName;

    public required InputField _NameInputField { get; init; }

    /// <summary>Placeholder of the empty text field. It shows the name that is used if the player enters none.</summary>
    public required Label NameWithout { get; init; }

    /// <summary>Portrait of the figure that is being renamed.</summary>
    public required DialogFigure Portrait { get; init; }

    public bool IsAvatar { get; private set; }

    /// <summary>Opens the window above the current one. Returns null if it is already open.</summary>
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
        var name = SpeakerNames.Trim(_NameInputField.Value);
        if (IsAvatar)
        {
            AvatarManager.Instance.UpdateName(name);
            OnAvatarConfirmName.Raise(name);
        }
        else if (_CharacterToChangeName is { } visitor)
        {
            visitor.Name = name.Length == 0 ? FirstNameOf(visitor) : name;
            OnConfirmNameChange.Raise(visitor);
        }
        MenuController.Instance.GoBack();
    }

    protected override void OnStarted() => _NameInputField.Submitted += _ => ConfirmNameChange();

    /// <summary>
    /// Returns the original name of a neighbour. If only a newer version of the game knows the neighbour, its current name is returned.
    /// </summary>
    private static string FirstNameOf(ForestCharacter visitor) =>
        visitor.CharacterData() is { } own && own.ID == visitor.ID ? own.DefaultName : visitor.Name;

    private void Begin(string name, string without, ZeltCharacter? who)
    {
        Portrait.Show(who);
        NameWithout.Text = without;
        _NameInputField.Value = name;
        _NameInputField.Focus();
        _NameInputField.SelectAll(); // selects the old name, so that typing replaces it
    }
}
