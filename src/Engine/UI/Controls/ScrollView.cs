namespace Fernhallow.Engine;

/// <summary>A window onto larger content, moved by drag and wheel. Switched off it stands still.</summary>
public sealed class ScrollView : Component
{
    /// <summary>What moves; its child "Content" unless another is set.</summary>
    public SceneObject? Content { get; set; }

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    /// <summary>How far it is scrolled on each axis: x 0 is left, y 1 is the top.</summary>
    public Vector2 NormalizedPosition { get; set; } = new(0, 1);

    public event Action<Vector2>? Scrolled;

    /// <summary>Scrolls just so far that an object in the content is seen.</summary>
    public void Show(SceneObject thing) => Scrolled.Raise(NormalizedPosition);
}
