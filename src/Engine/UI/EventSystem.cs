namespace Fernhallow.Engine;

/// <summary>Brings touches to the UI.</summary>
public static class EventSystem
{
    private static readonly ResetAtRestart _reset = new(() =>
    {
        Enabled = true;
        Selected = null;
        SelectedChanged = null;
    });

    /// <summary>Off, the UI gets no input at all.</summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>The object that has the focus.</summary>
    public static SceneObject? Selected
    {
        get => field.OrNull();
        set
        {
            if (field == value) return;
            field = value;
            SelectedChanged.Raise(value);
        }
    }

    public static event Action<SceneObject?>? SelectedChanged;

    /// <summary>All objects that take touches at a point of the screen, front to back.</summary>
    public static IReadOnlyList<SceneObject> HitsAt(Vector2 screen) => [];

    /// <summary>Whether the UI lies under a finger now.</summary>
    public static bool IsOverUI(int finger) => Fingers.Find(finger) is { IsOverUI: true };

    public static bool IsOverUI(Vector2 screen) => HitsAt(screen).Count > 0;
}
