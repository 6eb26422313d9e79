namespace Fernhallow;

/// <summary>The country of the shop from which the game comes.</summary>
public static class StoreContryDetection
{
    public static string GetISOStoreCountry() => "USA";
}
