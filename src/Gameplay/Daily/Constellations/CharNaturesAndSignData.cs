namespace Fernhallow;

/// <summary>What somebody is like.</summary>
public enum NatureTypes
{
    None = -1,
    Curious = 0,
    Gentle = 1,
    Generous = 2,
    Merry = 3,
    Dreamy = 4,
    Loyal = 5,
}

/// <param name="TitleKey">How it is called on a profile.</param>
public sealed record Nature(string Name, NatureTypes NatureTypes, string TitleKey);

public sealed record ConstellationMapping(ConstellationTypes ConstellationType, ConstellationData ConstellationData);

/// <summary>All natures, each at the place of its number, and all signs.</summary>
public sealed class CharNaturesAndSignData : DataAsset
{
    public const string Path = "CharNaturesAndSignData";

    public IReadOnlyList<Nature> Natures { get; init; } = [.. Enum.GetValues<NatureTypes>().Where(static n => n >= 0).Order()
        .Select(static n => new Nature(n.ToString(), n, "NATURE_" + n.ToString().ToUpperInvariant()))];

    public IReadOnlyList<ConstellationMapping> Constellations { get; init; } =
        [.. TableFile.Read("star-signs").Select(ConstellationData.Read)];

    /// <summary>Null, and an error in the log, for a sign that there is not.</summary>
    public ConstellationData? GetConstellationData(ConstellationTypes type)
    {
        foreach (var mapping in Constellations)
        {
            if (mapping.ConstellationType == type) return mapping.ConstellationData;
        }
        Log.Error($"❌ No se encontró la constelación {type} en la base de datos.");
        return null;
    }
}
