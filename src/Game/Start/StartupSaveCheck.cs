namespace Fernhallow;

/// <summary>Looks at the save once, at the start of the game, and stays for all who ask what it found.</summary>
public abstract class StartupSaveCheck<T> : Component where T : StartupSaveCheck<T>, new()
{
    public event Action? OnInitialized { add => Checked.Occurred += value; remove => Checked.Occurred -= value; }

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
    public ReadyEvent Checked { get; } = new();

    public bool Initialized => Checked.IsReady;

    public abstract void Initialize();

    private protected void EndInitialization() => Checked.Raise();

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
