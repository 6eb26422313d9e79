namespace Fernhallow.Engine;

/// <summary>What an object asks of the layout it lies in. A value that is not set is taken from its content or its rectangle.</summary>
public sealed class LayoutItem : Component
{
    public float? Width { get; set; }

    public float? Height { get; set; }

    /// <summary>Its share of the room that is left along the row or column; 0 keeps its size.</summary>
    public float Grow { get; set; }

    /// <summary>Lies wherever its rectangle says.</summary>
    public bool Ignored { get; set; }
}
