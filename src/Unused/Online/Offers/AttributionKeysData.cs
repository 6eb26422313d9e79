namespace Fernhallow;

/// <summary>Keys in the format of earlier games. This game stores them in <see cref="BasicSetupData"/>.</summary>
public sealed class AttributionKeysData : DataAsset
{
    public string androidAttributionSDKKey { get; init; } = "";
    public string iosAttributionSDKKey { get; init; } = "";
}
