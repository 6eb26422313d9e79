namespace Fernhallow;

/// <summary>Activates some objects and deactivates others when an animation has ended.</summary>
public sealed class AnimationEnd : Component
{
    public List<SceneObject> turnOnOnEnd { get; init; } = [];

    public List<SceneObject> turnOffOnEnd { get; init; } = [];

    public bool animationEnded { get; set; }

    /// <summary>Called in the last frame of the animation.</summary>
    public void AnimationHasEnded()
    {
        animationEnded = true;
        foreach (var sceneObject in turnOnOnEnd) sceneObject.Active = true;
        foreach (var sceneObject in turnOffOnEnd) sceneObject.Active = false;
    }
}
