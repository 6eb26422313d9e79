namespace Fernhallow;

/// <summary>The answer of the service that lists other games.</summary>
public sealed class CrossPromoData
{
    public CrossPromoConfig? data { get; init; }

    /// <summary>Reads an answer. The result is null if the text can't be read, or has no data about this game.</summary>
    internal static CrossPromoConfig? Read(string text) =>
        ServiceJson.Read<CrossPromoData>(text)?.data is { application: not null } config ? config : null;
}

public sealed class CrossPromoConfig
{
    public CrossPromoCurrentApplication? application { get; init; }

    /// <summary>Address of the folder with the pictures, with a slash at its end.</summary>
    public string cdnUrl { get; init; } = "";
}

/// <summary>The service's data about this game, and the other games that it may advertise.</summary>
public sealed class CrossPromoCurrentApplication
{
    public string id { get; init; } = "";
    public string name { get; init; } = "";
    public string appleId { get; init; } = "";
    public string googleId { get; init; } = "";

    /// <summary>Seconds that have to pass between two cards. 0 if there is no such limit.</summary>
    public int spacingLength { get; init; }

    public IReadOnlyList<CrossPromoPromotedApplication> crossSale { get; init; } = [];
}

/// <summary>The IDs of this game in the app stores.</summary>
public sealed class CrossPromoID : DataAsset
{
    public const string Path = "CrossPromo/CrossPromoID";

    public string appleId { get; init; } = "";
    public string googleId { get; init; } = "";
}
