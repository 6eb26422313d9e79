namespace Fernhallow.Engine;

/// <summary>Hides everything that the object's children draw outside of its rectangle. They don't get touches there either.</summary>
public sealed class Mask : Component
{
    /// <summary>Radius of the rounded corners.</summary>
    public float Radius { get; set; }
}
