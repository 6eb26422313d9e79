namespace Fernhallow.Core;

/// <summary>Looks at the save once, at the start of the game, and stays for all who ask what it found.</summary>
public abstract class StartGuard<T> : Component where T : StartGuard<T>, new()
{
    private static readonly ResetAtRestart _reset = new(() => _instance = null);

    private static T? _instance;

    public event Action? OnInitialized;

    /// <summary>The one; made when nobody has placed it in a scene.</summary>
    public static T Instance
    {
        get
        {
            if (_instance.Alive()) return _instance;
            _instance = Scenes.Find<T>();
            if (_instance != null) return _instance;
            Scenes.Add(new SceneObject(typeof(T).Name) { Components = { (_instance = new T()) } });
            _instance.Initialize();
            return _instance;
        }
    }

    public bool Initialized { get; private set; }

    public abstract void Initialize();

    private protected void EndInitialization()
    {
        Initialized = true;
        OnInitialized.Raise();
    }

    protected override void OnStarted()
    {
        if (_instance.Alive() && _instance != this)
        {
            Owner.Destroy();
            return;
        }
        _instance = (T)this;
        if (!Initialized) Initialize();
        Owner.KeepAcrossScenes();
    }
}
