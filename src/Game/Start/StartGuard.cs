namespace Fernhallow;

/// <summary>Looks at the save once, at the start of the game, and stays for all who ask what it found.</summary>
public abstract class StartGuard<T> : Component where T : StartGuard<T>, new()
{
    public event Action? OnInitialized { add => Checked.Came += value; remove => Checked.Came -= value; }

    /// <summary>The one; made when nobody has placed it in a scene.</summary>
    public static T Instance
    {
        get
        {
            if (Scenes.The<T>() is { } there) return there;
            var made = Scenes.TheOrNew<T>();
            made.Initialize();
            return made;
        }
    }

    /// <summary>The save has been looked at.</summary>
    public Moment Checked { get; } = new();

    public bool Initialized => Checked.IsDone;

    public abstract void Initialize();

    private protected void EndInitialization() => Checked.Come();

    protected override void OnStarted()
    {
        if (Instance != this)
        {
            Owner.Destroy();
            return;
        }
        if (!Initialized) Initialize();
        Owner.KeepAcrossScenes();
    }
}
