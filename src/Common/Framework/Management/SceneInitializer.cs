namespace Fernhallow;

/// <summary>A manager that sets up one scene whenever the scene is loaded.</summary>
public abstract class SceneInitializer<T> : GameManagerBase<T> where T : SceneInitializer<T>, new()
{
    /// <summary>Name of the scene that <see cref="OnLoadedHandledScene"/> sets up.</summary>
    public string sceneName { get; set; } = "";

    /// <summary>Sets up the scene. Called each time the scene is loaded.</summary>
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
