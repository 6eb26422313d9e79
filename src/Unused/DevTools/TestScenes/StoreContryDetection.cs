namespace Fernhallow;

/// <summary>Country of the store that has sold the game. It is always the same one here.</summary>
public static class StoreContryDetection
{
    public static string GetISOStoreCountry() => "USA";
}
