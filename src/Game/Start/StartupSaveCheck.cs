namespace Fernhallow;

/// <summary>
/// Base class of checks that examine the save once, when the game starts. The component stays in all scenes, so that its result can be read
/// later.
/// </summary>
public abstract class StartupSaveCheck<T> : Component where T : StartupSaveCheck<T>, new()
{
    public event Action? OnInitialized { add => Checked.Occurred += value; remove => Checked.Occurred -= value; }

    /// <summary>The only instance. It is created when it is first needed, unless a scene already contains one.</summary>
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

    /// <summary>Raised when the check is finished.</summary>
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
