namespace Fernhallow;

/// <summary>How fast the jar fills while nobody plays, from a number of neighbours on.</summary>
public sealed record SafeBoxBalancePerCharacter(int charactersCount, int secondsForPeriod, int coinsToGivePerPeriod, int maxCoinsToGive);

/// <summary>The rows for all sizes of villages.</summary>
public sealed class SafeBoxData : DataAsset
{
    public const string Path = "Daily/SafeBoxData";

    public static SafeBoxBalancePerCharacter DefaultBalancePerCharacter { get; } = new(0, 60, 5, 300);

    public IReadOnlyList<SafeBoxBalancePerCharacter> safeboxBalancePerCharacters { get; init; } = [];

    /// <summary>The last row that fits, or the first one.</summary>
    public SafeBoxBalancePerCharacter GetBalancePerCharacters(int charactersCount)
    {
        if (safeboxBalancePerCharacters is not [var first, ..])
        {
            Log.Warning("SafeBoxBalancePerCharacters is null or empty");
            return DefaultBalancePerCharacter;
        }
        return safeboxBalancePerCharacters.LastOrDefault(r => r.charactersCount <= charactersCount) ?? first;
    }
}
