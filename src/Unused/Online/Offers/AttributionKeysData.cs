namespace Fernhallow;

/// <summary>The keys as games before this one kept them. Here they stand in <see cref="BasicSetupData"/>.</summary>
public sealed class AttributionKeysData : DataAsset
{
    public string androidAttributionSDKKey { get; init; } = "";
    public string iosAttributionSDKKey { get; init; } = "";
}
