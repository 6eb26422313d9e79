namespace Fernhallow.Presentation;

/// <summary>Set by the last moment of an animation.</summary>
public sealed class AnimationEnd : Component
{
    public bool animationEnded { get; set; }
}
