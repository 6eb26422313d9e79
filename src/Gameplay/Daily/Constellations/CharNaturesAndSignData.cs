namespace Fernhallow;

/// <summary>Character trait of a neighbour.</summary>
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

/// <param name="TitleKey">Localisation key of the trait's name, which the neighbour's profile shows.</param>
public sealed record Nature(string Name, NatureTypes NatureTypes, string TitleKey);

public sealed record ConstellationMapping(ConstellationTypes ConstellationType, ConstellationData ConstellationData);

/// <summary>Character traits of the neighbours, ordered by their numbers in <see cref="NatureTypes"/>, and all star signs.</summary>
public sealed class CharNaturesAndSignData : DataAsset
{
    public const string Path = "CharNaturesAndSignData";

    public IReadOnlyList<Nature> Natures { get; init; } = [.. Enum.GetValues<NatureTypes>().Where(static n => n >= 0).Order()
        .Select(static n => new Nature(n.ToString(), n, "NATURE_" + n.ToString().ToUpperInvariant()))];

    public IReadOnlyList<ConstellationMapping> Constellations { get; init; } =
        [.. TableFile.Read("star-signs").Select(ConstellationData.Read)];

    /// <summary>Returns null and logs an error if the sign is unknown.</summary>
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
