namespace Fernhallow;

/// <summary>Starts its manager, and sets the scene up each time the scene with its name is there.</summary>
public abstract class SceneInitializer<T> : GameManagerBase<T> where T : SceneInitializer<T>, new()
{
    /// <summary>The scene that <see cref="OnLoadedHandledScene"/> belongs to.</summary>
    public string sceneName { get; set; } = "";

    /// <summary>Sets the scene up; may come more than once in a run.</summary>
    public abstract void OnLoadedHandledScene();

    protected override void OnStarted()
    {
        Instance.Initialize();
        Listen(() => Scenes.SceneLoaded += OnSceneLoaded, () => Scenes.SceneLoaded -= OnSceneLoaded);
        if (Scenes.Active?.Name == sceneName) OnLoadedHandledScene();
    }

    private void OnSceneLoaded(Scene scene)
    {
        if (scene.Name == sceneName) OnLoadedHandledScene();
    }
}
