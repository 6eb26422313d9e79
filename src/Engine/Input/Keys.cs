namespace Fernhallow.Engine;

/// <summary>
/// Keys that are pressed now. When the back key is pressed, its handlers are called in the order of their rank until one of them uses it.
/// </summary>
public static class Keys
{
    private static readonly HashSet<Key> _held = [];
    private static readonly HashSet<Key> _wentDown = [];
    private static readonly List<(int Rank, Func<bool> Handler)> _back = [];
    private static InputField? _edited; // field that had the focus when the last key went down

    private static readonly ResetAtRestart _reset = new(() =>
    {
        Clear();
        _wentDown.Clear();
        _back.Clear();
        _edited = null;
    });

    /// <summary>
    /// Handles a key that goes down. The key edits the text field that had the focus before the key was pressed. A key that moves the focus
    /// into a field doesn't edit this field, even while it is held.
    /// </summary>
    /// <param name="repeats">Whether the key was down already, and the system repeats it.</param>
    public static void Down(Key key, bool repeats = false)
    {
        if (!PlayerPresence.Report()) return;
        using var _ = new Touches.InputScope();
        if (!repeats)
        {
            _edited = TextEntry.Field;
            Press(key);
        }
        if (_edited != null && _edited == TextEntry.Field) _edited.Edit(key);
    }

    /// <summary>
    /// Whether the last key has moved the focus into a text field. The text that this key types must be ignored, even while it is held.
    /// </summary>
    internal static bool HasJustFocusedField => TextEntry.Field is { } typed && typed != _edited;

    public static void Up(Key key) => _held.Remove(key);

    public static bool IsHeld(Key key) => _held.Contains(key);

    /// <summary>Whether the key went down in this frame. False if the focused control has used it.</summary>
    public static bool WentDown(Key key) => _wentDown.Contains(key);

    public static void Clear() => _held.Clear();

    /// <summary>
    /// Adds a handler for the back key. Handlers with a higher rank are called first. Among equal ranks, the latest one is called first.
    /// </summary>
    /// <param name="handler">Returns true if it has used the key.</param>
    public static void AddBackHandler(int rank, Func<bool> handler)
    {
        var at = _back.FindIndex(h => h.Rank <= rank);
        _back.Insert(at < 0 ? _back.Count : at, (rank, handler));
    }

    public static void RemoveBackHandler(Func<bool> handler) => _back.RemoveAll(h => h.Handler == handler);

    internal static void EndFrame() => _wentDown.Clear();

    private static void Press(Key key)
    {
        if (!_held.Add(key)) return;
        if (key == Key.Escape) AskBack();
        else if (FocusKeys.Press(key)) return;
        _wentDown.Add(key);
    }

    private static void AskBack()
    {
        foreach (var (_, handler) in _back.ToArray())
        {
            if (handler.Target is Component { Destroyed: true }) continue;
            try
            {
                if (handler()) return;
            }
            catch (Exception exception)
            {
                Log.Failure(handler.Target ?? handler.Method, exception);
                return;
            }
        }
    }
}
