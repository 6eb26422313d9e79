namespace Fernhallow;

/// <summary>Another game that can be advertised. A game with a higher weight is shown more often.</summary>
public sealed class CrossPromoPromotedApplication
{
    public string id { get; init; } = "";
    public string name { get; init; } = "";
    public string appleId { get; init; } = "";
    public string googleId { get; init; } = "";
    public IReadOnlyList<CrossPromoMedia> media { get; init; } = [];
    public int weight { get; init; }
    public string impressionUrl { get; init; } = "";
    public string clickUrl { get; init; } = "";

    public string GetStoreURL() => clickUrl.Length > 0 ? clickUrl
        : $"{ServiceAddresses.Of("store")}/store/apps/details?id={Uri.EscapeDataString(googleId)}";
}
