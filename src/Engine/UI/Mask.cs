namespace Fernhallow.Engine;

/// <summary>Cuts off what its children draw outside of the rectangle; touches there don't reach them either.</summary>
public sealed class Mask : Component
{
    /// <summary>Radius of the rounded corners.</summary>
    public float Radius { get; set; }
}
