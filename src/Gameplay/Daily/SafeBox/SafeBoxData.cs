namespace Fernhallow;

/// <summary>Speed at which the jar fills while the game is closed.</summary>
/// <param name="charactersCount">Smallest number of neighbours for which this speed is used.</param>
public sealed record SafeBoxBalancePerCharacter(int charactersCount, int secondsForPeriod, int coinsToGivePerPeriod, int maxCoinsToGive);

/// <summary>Speeds at which the jar fills, by the number of neighbours.</summary>
public sealed class SafeBoxData : DataAsset
{
    public const string Path = "Daily/SafeBoxData";

    public static SafeBoxBalancePerCharacter DefaultBalancePerCharacter { get; } = new(0, 60, 5, 300);

    public IReadOnlyList<SafeBoxBalancePerCharacter> safeboxBalancePerCharacters { get; init; } = [];

    /// <summary>
    /// Returns the speed for a village with this number of neighbours. If the list has none for so few neighbours, returns the first one.
    /// </summary>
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
