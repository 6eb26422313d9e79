namespace Fernhallow;

/// <summary>
/// On-screen keyboard for devices without a real one. The typed text appears above the keys. It is copied to the text field when the
/// keyboard closes.
/// </summary>
public sealed class VirtualKeyBoard : Component
{
    private const float Width = 930;
    private const float Gap = 8;

    private static readonly ResetAtRestart _reset = new(static () => OpensWithFields = false);

    private static readonly string[] _letters = ["qwertyuiop", "asdfghjklñ", "zxcvbnm"];
    private static readonly string[] _numbers = ["1234567890", "-/:;()€&@\"", ".,?!'%"];
    private static readonly string[] _symbols = ["[]{}#^*+=_", "\\|~<>$£¥·¿", "¡`´°§¬"];

    private bool isShowing;
    private bool Minus;
    private string _textBefore = "";

    /// <summary>Whether the keyboard opens whenever a text field is selected.</summary>
    public static bool OpensWithFields { get; set; }

    public static VirtualKeyBoard? Instance => Scenes.The<VirtualKeyBoard>();

    /// <summary>The text field that receives the typed text.</summary>
    public InputField? InputFieldSelected { get; private set; }
    public InputField InputFieldDisplay { get; private set; } = null!;
    public SceneObject BackgroundPanel { get; private set; } = null!;
    public SceneObject NumericLines { get; private set; } = null!;
    public SceneObject AlphabeticLines { get; private set; } = null!;
    public SceneObject SymbolsLines { get; private set; } = null!;

    internal static SceneObject Compose()
    {
        var board = new VirtualKeyBoard();
        var display = DevUi.Field("", "", null, RectLayout.Row(1, 42, -14, 14, 14));
        board.InputFieldDisplay = display.Get<InputField>()!;
        board.InputFieldDisplay.ReadOnly = true;
        board.AlphabeticLines = board.Lines("Letters", _letters);
        board.NumericLines = board.Lines("Numbers", _numbers).Hidden();
        board.SymbolsLines = board.Lines("Symbols", _symbols).Hidden();
        var last = Ui.Row(RectLayout.Row(0, 62, 12, 14, 14), Gap,
            Key("AlphabethKey", "ABC", 92, board.EnableAlphabetic), Key("NumbersKey", "123", 92, board.EnableNumeric),
            Key("SymbolsKey", "#+=", 92, board.EnableSymbols),
            KeyboardButtonKey.Compose(board, "SpaceKey", " ", 366, null, ' '),
            KeyboardButtonKey.Compose(board, "EnterKey", "Done", 110, board.HideKeyBoard, isMain: true),
            Key("HideKey", "v", 92, board.HideKeyBoard));
        board.BackgroundPanel = new SceneObject("Panel")
        {
            Rect = RectLayout.At(0.5f, 0, Width, 344, 0, 14), Components = { new Image { Tint = DevUi.Paper } },
            Children = { display, board.AlphabeticLines, board.NumericLines, board.SymbolsLines, last },
        }.Hidden();
        return Ui.Container("Keyboard", RectLayout.Fill(), board.BackgroundPanel).With(board);

        SceneObject Key(string name, string text, float width, Action act) => KeyboardButtonKey.Compose(board, name, text, width, act);
    }

    /// <summary>Opens the keyboard for the text field that is selected.</summary>
    public void ShowKeyBoard()
    {
        if (EventSystem.Selected?.Get<InputField>() is not { } field || field.Owner.GetAbove<VirtualKeyBoard>() != null) return;
        InputFieldSelected = field;
        (InputFieldDisplay.Kind, InputFieldDisplay.Value, _textBefore) = (field.Kind, field.Value, field.Value);
        isShowing = BackgroundPanel.Active = true;
    }

    /// <summary>Copies the typed text to the text field and closes the keyboard.</summary>
    public void HideKeyBoard()
    {
        SetInputFieldSelected();
        EnableAlphabetic();
        isShowing = BackgroundPanel.Active = false;
    }

    public void AddCharToInput(char character) => InputFieldDisplay.Value += character;

    public void RemoveChar() => InputFieldDisplay.Value = InputFieldDisplay.Value is { Length: > 0 } text ? text[..^1] : "";

    public void ToogleMayusMinusAllKeys()
    {
        Minus = !Minus;
        foreach (var key in Owner.GetBelow<KeyboardButtonKey>(includeInactive: true)) key.SetCase(Minus);
    }

    public void EnableNumeric() => Show(NumericLines);

    public void EnableAlphabetic() => Show(AlphabeticLines);

    public void EnableSymbols() => Show(SymbolsLines);

    /// <summary>
    /// Copies the typed text to the text field. The text is inserted as if by a real keyboard, so that the field raises its events.
    /// </summary>
    public void SetInputFieldSelected()
    {
        if (InputFieldSelected is not { Running: true } field) return;
        // reset before the field raises its events, because a subscriber checks whether the keyboard is still in use
        InputFieldSelected = null;
        field.Focus();
        field.SelectAll();
        field.Insert(InputFieldDisplay.Value);
        EventSystem.Selected = null;
    }

    protected override void OnCreated() =>
    Listen(() => EventSystem.SelectedChanged += OnSelected, () => EventSystem.SelectedChanged -= OnSelected);

    /// <summary>Closes the keyboard when its text field disappears, or when the player types with a real keyboard.</summary>
    protected override void OnFrame()
    {
        if (!isShowing || (InputFieldSelected is { Running: true } field && field.Value == _textBefore)) return;
        InputFieldSelected = null;
        HideKeyBoard();
    }

    private void OnSelected(SceneObject? selected)
    {
        if (OpensWithFields && !isShowing) ShowKeyBoard();
    }

    private void Show(SceneObject lines)
    {
        foreach (var other in (SceneObject[])[AlphabeticLines, NumericLines, SymbolsLines]) other.Active = other == lines;
    }

    private SceneObject Lines(string name, string[] rows)
    {
        List<SceneObject>[] keys = [.. rows.Select(row => row.Select(Letter).ToList())];
        keys[^1].Insert(0, KeyboardButtonKey.Compose(this, "MayusKey", "Aa", 118, ToogleMayusMinusAllKeys));
        keys[^1].Add(KeyboardButtonKey.Compose(this, "BackspaceKey", "<x", 118, RemoveChar));
        return Ui.Container(name, RectLayout.Fill(),
            keys.Select(static (row, i) => Ui.Row(RectLayout.Row(1, 62, -64 - i * 69, 14, 14), Gap, row)));

        SceneObject Letter(char c) => KeyboardButtonKey.Compose(this, c.ToString(), c.ToString(), 82.5f, null, c);
    }
}
