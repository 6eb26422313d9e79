namespace Fernhallow;

/// <summary>Remembers that an animation has reached its end, and switches objects on and off then.</summary>
public sealed class AnimationEnd : Component
{
    public List<SceneObject> turnOnOnEnd { get; init; } = [];

    public List<SceneObject> turnOffOnEnd { get; init; } = [];

    public bool animationEnded { get; set; }

    /// <summary>The animation's last frame calls it.</summary>
    public void AnimationHasEnded()
    {
        animationEnded = true;
        foreach (var thing in turnOnOnEnd) thing.Active = true;
        foreach (var thing in turnOffOnEnd) thing.Active = false;
    }
}
