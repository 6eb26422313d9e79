namespace Fernhallow;

/// <summary>What the service answers.</summary>
public sealed class CrossPromoData
{
    public CrossPromoConfig? data { get; init; }

    /// <summary>Null for a text that is no such answer, or names no game.</summary>
    internal static CrossPromoConfig? Read(string text) =>
        ServiceJson.Read<CrossPromoData>(text)?.data is { application: not null } config ? config : null;
}

public sealed class CrossPromoConfig
{
    public CrossPromoCurrentApplication? application { get; init; }

    /// <summary>Where the pictures lie, with a slash at its end.</summary>
    public string cdnUrl { get; init; } = "";
}

/// <summary>This game, and which others it may show.</summary>
public sealed class CrossPromoCurrentApplication
{
    public string id { get; init; } = "";
    public string name { get; init; } = "";
    public string appleId { get; init; } = "";
    public string googleId { get; init; } = "";

    /// <summary>Seconds between two pictures at least; 0 for none.</summary>
    public int spacingLength { get; init; }

    public IReadOnlyList<CrossPromoPromotedApplication> crossSale { get; init; } = [];
}

/// <summary>This game's names in the stores.</summary>
public sealed class CrossPromoID : DataAsset
{
    public const string Path = "CrossPromo/CrossPromoID";

    public string appleId { get; init; } = "";
    public string googleId { get; init; } = "";
}
