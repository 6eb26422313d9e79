namespace Fernhallow;

/// <summary>Something that is made anew whenever a story scene begins.</summary>
public abstract class NSceneRootObject : Component
{
    public required NSceneData sceneData { get; init; }

    public NSceneData SceneData => sceneData;
}
