namespace Fernhallow.Engine;

/// <summary>Pressed keys. The back key asks its handlers by rank; the first that wants the press takes it from all others.</summary>
public static class Keys
{
    private static readonly HashSet<Key> _held = [];
    private static readonly HashSet<Key> _wentDown = [];
    private static readonly List<(int Rank, Func<bool> Handler)> _back = [];
    private static InputField? _edited; // the field in which the last key began

    private static readonly ResetAtRestart _reset = new(() =>
    {
        Clear();
        _wentDown.Clear();
        _back.Clear();
        _edited = null;
    });

    /// <summary>A key that finds the caret in a field edits there. One that has brought it there has done its work, however long it is
    /// held.</summary>
    /// <param name="repeats">It was down already, and the system sends it once more.</param>
    public static void Down(Key key, bool repeats = false)
    {
        using var _ = new Touches.InputScope();
        if (!repeats)
        {
            _edited = TextEntry.Field;
            Press(key);
        }
        if (_edited != null && _edited == TextEntry.Field) _edited.Edit(key);
    }

    /// <summary>What the last key types is for nobody: it has brought the caret there, and may still be held.</summary>
    internal static bool HasJustFocusedField => TextEntry.Field is { } typed && typed != _edited;

    public static void Up(Key key) => _held.Remove(key);

    public static bool IsHeld(Key key) => _held.Contains(key);

    /// <summary>True in the frame in which the key went down, unless it has used what has the focus.</summary>
    public static bool WentDown(Key key) => _wentDown.Contains(key);

    public static void Clear() => _held.Clear();

    /// <summary>Registers for the back key; higher ranks are asked first, later ones first among equals.</summary>
    /// <param name="handler">True when it took the press.</param>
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
