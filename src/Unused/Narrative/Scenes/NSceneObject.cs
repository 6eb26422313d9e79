namespace Fernhallow;

/// <summary>Takes part in every loading of its scene: it may call activities, and hears when the scene stands.</summary>
public abstract class NSceneObject : Component
{
    public required NSceneData sceneData { get; init; }

    public NSceneData SceneData => sceneData;

    /// <summary>Changes whom the scene has to show.</summary>
    public virtual List<int>? OnSceneLoadStart(List<int>? overwrittenActivities) => overwrittenActivities;

    public virtual void OnSceneLoadEnd(NSceneController sceneController, List<int>? overwrittenActivities) { }

    public virtual bool StopAutomaticDiaries() => false;

    /// <summary>Nobody comes by chance.</summary>
    public virtual bool OnlyLoadOverwrittenActivities() => false;

    public List<int>? OnSceneLoadStartBase(int id, List<int>? overwrittenActivities) => OnSceneLoadStart(overwrittenActivities);

    protected override void OnCreated()
    {
        NSceneManager.OnSceneLoadStart += OnSceneLoadStartBase;
        NSceneManager.OnSceneLoadEnd += OnSceneLoadEnd;
    }

    protected override void OnDisabled()
    {
        NSceneManager.OnSceneLoadStart -= OnSceneLoadStartBase;
        NSceneManager.OnSceneLoadEnd -= OnSceneLoadEnd;
    }
}
