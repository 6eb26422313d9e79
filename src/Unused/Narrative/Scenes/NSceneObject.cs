namespace Fernhallow;

/// <summary>
/// Object that takes part in each loading of its story scene. It can change the activities, and is told when the scene is loaded.
/// </summary>
public abstract class NSceneObject : Component
{
    public required NSceneData sceneData { get; init; }

    public NSceneData SceneData => sceneData;

    /// <summary>Changes the list of activities that have to appear.</summary>
    public virtual List<int>? OnSceneLoadStart(List<int>? overwrittenActivities) => overwrittenActivities;

    public virtual void OnSceneLoadEnd(NSceneController sceneController, List<int>? overwrittenActivities) { }

    public virtual bool StopAutomaticDiaries() => false;

    /// <summary>Whether to leave out all random activities.</summary>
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
