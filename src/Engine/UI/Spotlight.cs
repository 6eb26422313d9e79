namespace Fernhallow.Engine;

/// <summary>Darkens its rectangle but for a hole. Touches in the hole reach what lies below, others don't.</summary>
public sealed class Spotlight : Graphic
{
    public Spotlight()
    {
        TakesTouches = true;
        Tint = Color.Hex("#2A2438").Fade(0.7f);
    }

    /// <summary>The hole stays around this object, which may lie on any canvas or in the world.</summary>
    public SceneObject? Target { get; set; }

    /// <summary>The hole in the rectangle's own coordinates, when there is no target.</summary>
    public Box Hole { get; set; }

    /// <summary>Room between the target and the edge of the hole.</summary>
    public float Margin { get; set; } = 12;

    /// <summary>An ellipse instead of a rectangle with round corners.</summary>
    public bool Round { get; set; }

    protected internal override bool Meets(Vector2 local) => base.Meets(local) && !Hole.Contains(local);
}
