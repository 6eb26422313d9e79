namespace Fernhallow;

/// <summary>Settings for how long goods stay in the row before they are sold automatically.</summary>
public sealed class ResourceBarData : DataAsset
{
    public const string FILE_NAME = "ResourceBarData";

    /// <summary>Seconds at full price.</summary>
    public float ResourceDuration { get; init; } = 10;

    /// <summary>Seconds at half price, before the goods are sold automatically.</summary>
    public float TimeToHalfPrice { get; init; } = 2;
}
