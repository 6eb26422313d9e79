using System.Globalization;
using System.Text;

namespace Fernhallow.Engine;

/// <summary>Text field. It shows the text in its part "Label" and, while it is empty, its part "Placeholder".</summary>
public sealed class InputField() : ValueControl<string>(""), IClicked, IDragged
{
    private Label? _label;
    private TextCaret? _caret;
    private string _valueBeforeEdit = "";
    private string? _message;
    private int _composedCaret;

    public TextInputKind Kind { get; set; }

    /// <summary>Largest number of characters. 0 for no limit.</summary>
    public int CharacterLimit { get; set; }

    public bool MultiLine { get; set; }

    public bool ReadOnly { get; set; }

    public bool HasFocus { get; private set; }

    /// <summary>Index of the character before which the caret stands.</summary>
    public int Caret { get; private set; }

    /// <summary>Other end of the selected text. Equal to <see cref="Caret"/> if nothing is selected.</summary>
    public int Anchor { get; private set; }

    /// <summary>Letters that the system is still composing. They are shown at the caret, but don't belong to the value yet.</summary>
    public string Composed { get; private set; } = "";

    /// <summary>Whether the field shows a text from <see cref="ShowMessage"/>, and not one that was typed.</summary>
    public bool ShowsMessage => _message == Value;

    /// <summary>Raised when the field loses the focus, or Enter is pressed.</summary>
    public event Action<string>? EditEnded;

    /// <summary>Raised when Enter is pressed in a field with one line.</summary>
    public event Action<string>? Submitted;

    /// <summary>Raised when a typed text is longer than the field allows.</summary>
    public event Action? Overflowed;

    /// <summary>Position of the caret in the visible text, including the letters that are being composed.</summary>
    internal int ShownCaret => Caret + _composedCaret;

    /// <summary>Distance of the caret from the left edge of the field, in pixels of the screen.</summary>
    internal float CaretOffset
    {
        get
        {
            if (_label is not { } label) return 0;
            return label.Owner.Transform.ToScreen(new Vector2(CaretAt(label).Top.X - label.ToText(Vector2.Zero).X, 0))
                .X - Owner.Transform.ToScreen(Owner.Transform.Bounds.Min).X;
        }
    }

    private (int From, int To) Selection => (Math.Min(Caret, Anchor), Math.Max(Caret, Anchor));

    /// <summary>Gives the field the focus, with the caret at the end of the text.</summary>
    public void Focus()
    {
        EventSystem.Selected = Owner;
        Anchor = Caret = Value.Length;
        Refresh();
    }

    /// <summary>Shows a message in the field itself, in smaller letters if it is long. The next key or press removes the message.</summary>
    public void ShowMessage(string message)
    {
        EndComposing(keep: false);
        _message = _valueBeforeEdit = MultiLine ? message : message.ReplaceLineEndings(" ");
        Value = _message;
        Refresh(); // setting the value has no effect if the player has typed the same text before
    }

    public void SelectAll()
    {
        Anchor = 0;
        Caret = Value.Length;
        Refresh();
    }

    /// <summary>Replaces the selected text, as if the new one were typed.</summary>
    public void Insert(string text)
    {
        if (ReadOnly || !IsInteractable) return;
        ClearMessage();
        (Composed, _composedCaret) = ("", 0);
        InsertAllowed(text);
    }

    /// <summary>
    /// Returns the top of the caret in the label's text, and its height. In an empty field, the caret stands before the placeholder.
    /// </summary>
    internal (Vector2 Top, float Height) CaretAt(Label label)
    {
        if (label.Text.Length > 0) return label.Layout.CaretAt(ShownCaret);
        var left = FindPart("Placeholder")?.Get<Label>() is { Text.Length: > 0 } hint ? hint.Layout.CaretAt(0).Top.X : 0;
        return (new Vector2(left, label.ToText(Vector2.Zero).Y - label.Size * 0.68f), label.Size * 1.36f);
    }

    internal void Compose(string text, int caret)
    {
        if (ReadOnly || !IsInteractable) return;
        ClearMessage();
        var (from, to) = Selection;
        if (text.Length > 0 && from < to) Replace(from, to, "");
        (Composed, _composedCaret) = (text, Math.Clamp(caret, 0, text.Length));
        Refresh();
    }

    public override void ClearListeners()
    {
        base.ClearListeners();
        (EditEnded, Submitted, Overflowed) = (null, null, null);
    }

    void IClicked.OnClicked(Pointer pointer)
    {
        if (!IsInteractable) return;
        if (pointer.TapCount < 2) RaiseUsed(); // the sound confirms the tap, because the caret may appear far from the finger
        else SelectAll();
    }

    void IDragged.OnDragged(Pointer pointer)
    {
        if (!HasFocus) return;
        Caret = CharacterAt(pointer.Position);
        Refresh();
    }

    internal void Edit(Key key)
    {
        if (key != Key.Enter) ClearMessage();
        var (from, to) = Selection;
        var isCommand = Keys.IsHeld(Key.Control);
        switch (key)
        {
            case Key.Backspace when !ReadOnly:
                if (from == to) from = Step(from, -1);
                if (from < to) Replace(from, to, "");
                break;
            case Key.Delete when !ReadOnly:
                if (from == to) to = Step(to, 1);
                if (from < to) Replace(from, to, "");
                break;
            case Key.Left:
                MoveTo(from != to && !Keys.IsHeld(Key.Shift) ? from : Step(Caret, -1));
                break;
            case Key.Right:
                MoveTo(from != to && !Keys.IsHeld(Key.Shift) ? to : Step(Caret, 1));
                break;
            case Key.Home:
                MoveTo(0);
                break;
            case Key.End:
                MoveTo(Value.Length);
                break;
            case Key.Enter when MultiLine:
                Insert("\n");
                break;
            case Key.Enter:
                var submitted = Value;
                EventSystem.Selected = null;
                Submitted.Raise(submitted);
                break;
            case Key.A when isCommand:
                SelectAll();
                break;
            case Key.C when isCommand && from < to && Kind != TextInputKind.Password:
                App.Clipboard = Value[from..to];
                break;
            case Key.X when isCommand && from < to && Kind != TextInputKind.Password && !ReadOnly:
                App.Clipboard = Value[from..to];
                Replace(from, to, "");
                break;
            case Key.V when isCommand:
                Insert(App.Clipboard);
                break;
        }
    }

    protected override void Press(Pointer pointer)
    {
        EndComposing(keep: true);
        ClearMessage();
        Anchor = Caret = CharacterAt(pointer.Position);
        Refresh();
    }

    protected override void Select(bool selected)
    {
        if (selected == HasFocus || (selected && !IsInteractable)) return;
        HasFocus = selected;
        if (selected)
        {
            _valueBeforeEdit = Value;
            Keys.AddBackHandler(int.MaxValue, CancelEdit);
            TextEntry.Begin(this);
        }
        else
        {
            Anchor = Caret;
            EndComposing(keep: true);
            Keys.RemoveBackHandler(CancelEdit);
            TextEntry.End(this);
        }
        Refresh();
        if (!selected) EditEnded.Raise(Value);
    }

    protected override void OnDisabled()
    {
        if (HasFocus) EventSystem.Selected = null;
        if (HasFocus) Select(false);
        base.OnDisabled();
    }

    protected override string Coerce(string value)
    {
        if (!MultiLine) value = value.ReplaceLineEndings(" ");
        return CharacterLimit > 0 && value.Length > CharacterLimit && value != _message
            ? value[..StringInfo.ParseCombiningCharacters(value).Last(s => s <= CharacterLimit)] // never cuts a letter in two
            : value;
    }

    protected override void Refresh()
    {
        Caret = Math.Min(Caret, Value.Length);
        Anchor = Math.Min(Anchor, Value.Length);
        var shown = Composed.Length > 0 ? Value.Insert(Caret, Composed) : Value;
        if (FindPart("Placeholder") is { } placeholder) placeholder.Active = shown.Length == 0;
        _label ??= FindPart("Label")?.Get<Label>();
        if (_label == null) return;
        _label.IsPlain = true;
        _label.Text = Kind == TextInputKind.Password ? new string('•', shown.Length) : shown;
        if (_caret == null && HasFocus && _label.Owner.ActiveInScene)
            _label.Owner.Components.Add(_caret = new TextCaret { Field = this, Label = _label });
        if (!MultiLine)
        {
            if (_message != null) _label.BestFit = _label.Wrap = ShowsMessage && Value.Length > 0;
            KeepCaretInView(_label);
        }
        _caret?.Wake();
    }

    /// <summary>Ends the composition before the system does.</summary>
    /// <param name="keep">Whether the composed letters become a part of the value.</param>
    private void EndComposing(bool keep)
    {
        if (Composed.Length == 0) return;
        var letters = Composed;
        (Composed, _composedCaret) = ("", 0);
        TextEntry.EndComposing(letters);
        if (keep) InsertAllowed(letters);
        Refresh();
    }

    private void ClearMessage()
    {
        if (_message == null) return;
        if (ShowsMessage) Value = _valueBeforeEdit = "";
        _message = null;
    }

    /// <summary>
    /// Restores the text from before the edit. Returns false if nothing was typed, so that the back key has its usual effect.
    /// </summary>
    private bool CancelEdit()
    {
        EndComposing(keep: false);
        var typed = Value != _valueBeforeEdit;
        Value = _valueBeforeEdit;
        EventSystem.Selected = null;
        return typed;
    }

    /// <summary>Replaces the selected text by the characters that the field allows.</summary>
    private void InsertAllowed(string text)
    {
        var (from, to) = Selection;
        var typed = Filter(text, from, Value.Length - (to - from), out var isFull);
        if (isFull) Overflowed.Raise();
        if (typed.Length == 0 && from == to) return;
        Replace(from, to, typed);
    }

    private void MoveTo(int caret)
    {
        Caret = caret;
        if (!Keys.IsHeld(Key.Shift)) Anchor = caret;
        Refresh();
    }

    private void Replace(int from, int to, string text)
    {
        var value = string.Concat(Value.AsSpan(0, from), text, Value.AsSpan(to));
        Anchor = Caret = from + text.Length;
        Value = value;
        Refresh();
    }

    /// <summary>
    /// Returns the position of the next or previous letter, which may consist of several characters. While Control is held, this is the
    /// next or previous word. On a Mac, Option does this, and Command leads to the end of the text.
    /// </summary>
    private int Step(int from, int direction)
    {
        var end = direction > 0 ? Value.Length : 0;
        if (OperatingSystem.IsMacOS() && Keys.IsHeld(Key.Control)) return end;
        if (Keys.IsHeld(OperatingSystem.IsMacOS() ? Key.Alt : Key.Control))
            return Kind == TextInputKind.Password ? end : StepWord(from, direction); // the dots must not show where a word ends
        var starts = StringInfo.ParseCombiningCharacters(Value);
        if (direction > 0) return starts.FirstOrDefault(s => s > from, Value.Length);
        return starts.LastOrDefault(s => s < from, 0);
    }

    private int StepWord(int from, int direction)
    {
        var at = from;
        while (Next() is { } character && !IsInWord(character)) at += direction;
        while (Next() is { } character && IsInWord(character)) at += direction;
        return at;

        char? Next() => direction > 0 ? at < Value.Length ? Value[at] : null : at > 0 ? Value[at - 1] : null;
    }

    private static bool IsInWord(char character) => !char.IsWhiteSpace(character) && !char.IsPunctuation(character);

    private int CharacterAt(Vector2 screen)
    {
        if (_label == null || Value.Length == 0) return 0;
        return Math.Clamp(_label.Layout.CharacterAt(_label.ToText(_label.Owner.Transform.FromScreen(screen))), 0, Value.Length);
    }

    private void KeepCaretInView(Label label)
    {
        if (label.Owner.Parent is not { } view || !label.Owner.ActiveInScene) return;
        var offset = label.Owner.Transform.Offset;
        var room = view.Transform.Size.X;
        var left = label.Layout.Left; // below zero if the text is centred and wider than the field
        var caret = HasFocus && label.Text.Length > 0 ? label.Layout.CaretAt(ShownCaret).Top.X : left;
        var shift = Math.Clamp(-offset.X, MathF.Max(left, caret - room + 12), MathF.Max(left, caret - 12));
        if (label.Layout.Size.X <= room) shift = 0;
        if (shift != -offset.X) label.Owner.Transform.Offset = offset with { X = -shift };
    }

    private string Filter(string text, int at, int rest, out bool isFull)
    {
        isFull = false;
        var taken = new StringBuilder();
        var letters = StringInfo.GetTextElementEnumerator(text.ReplaceLineEndings("\n"));
        while (letters.MoveNext())
        {
            var before = taken.Length;
            foreach (var character in letters.GetTextElement())
            {
                if (!Allows(character, taken, isFirst: at == 0 && taken.Length == 0)) continue;
                var previous = taken.Length > 0 ? taken[^1] : at > 0 ? Value[at - 1] : ' ';
                var isCapital = Kind == TextInputKind.Name && previous == ' ';
                taken.Append(isCapital ? char.ToUpper(character, CultureInfo.CurrentCulture) : character);
            }
            isFull = CharacterLimit > 0 && taken.Length > before && rest + taken.Length > CharacterLimit;
            if (!isFull) continue;
            taken.Length = before; // a letter of several characters, such as a flag, must not be split
            break;
        }
        return taken.ToString();
    }

    /// <param name="typed">The characters before this one that are inserted together with it.</param>
    private bool Allows(char character, StringBuilder typed, bool isFirst)
    {
        if (character == '\n' ? !MultiLine : char.IsControl(character)) return false;
        var isMark = char.GetUnicodeCategory(character) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;
        return Kind switch
        {
            TextInputKind.Whole => char.IsAsciiDigit(character) || (character == '-' && isFirst),
            TextInputKind.Decimal => char.IsAsciiDigit(character)
                || (character == '-' && isFirst) || (character == '.' && !Value.Contains('.') && !typed.ToString().Contains('.')),
            TextInputKind.Letters => char.IsLetterOrDigit(character),
            TextInputKind.Name => char.IsLetter(character) || character is '\'' or '-' || (character == ' ' && !isFirst)
                || char.IsSurrogate(character) || isMark,
            TextInputKind.Email => char.IsLetterOrDigit(character) || isMark || "@.!#$%&'*+-/=?^_`{|}~".Contains(character),
            _ => true,
        };
    }
}
