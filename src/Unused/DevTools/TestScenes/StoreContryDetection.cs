namespace Fernhallow;

/// <summary>Country of the store that has sold the game. This version always returns the same country.</summary>
public static class StoreContryDetection
{
    public static string GetISOStoreCountry() => "USA";
}
