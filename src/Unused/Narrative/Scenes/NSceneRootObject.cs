namespace Fernhallow;

/// <summary>Object that is created anew each time a story scene begins.</summary>
public abstract class NSceneRootObject : Component
{
    public required NSceneData sceneData { get; init; }

    public NSceneData SceneData => sceneData;
}
