namespace Fernhallow;

/// <summary>How long a resource waits on the bar.</summary>
public sealed class ResourceBarData : DataAsset
{
    public const string FILE_NAME = "ResourceBarData";

    /// <summary>Seconds at its full price.</summary>
    public float ResourceDuration { get; init; } = 10;

    /// <summary>Seconds at half of it, before it sells itself.</summary>
    public float TimeToHalfPrice { get; init; } = 2;
}
