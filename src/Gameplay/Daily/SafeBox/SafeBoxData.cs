namespace Fernhallow;

/// <summary>Speed at which the jar fills while the game is closed.</summary>
/// <param name="charactersCount">Smallest number of neighbours to which the row applies.</param>
public sealed record SafeBoxBalancePerCharacter(int charactersCount, int secondsForPeriod, int coinsToGivePerPeriod, int maxCoinsToGive);

/// <summary>Speeds at which the jar fills, by the number of neighbours.</summary>
public sealed class SafeBoxData : DataAsset
{
    public const string Path = "Daily/SafeBoxData";

    public static SafeBoxBalancePerCharacter DefaultBalancePerCharacter { get; } = new(0, 60, 5, 300);

    public IReadOnlyList<SafeBoxBalancePerCharacter> safeboxBalancePerCharacters { get; init; } = [];

    /// <summary>Returns the last row that applies to this number of neighbours. If there is none, it returns the first row.</summary>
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
