namespace Fernhallow;

/// <summary>
/// Counts watched ads and spent money, and converts each total into a step from 0 to 7. One mobile operating system expects such steps
/// instead of exact numbers.
/// </summary>
public static class SKANValueUpdater
{
    private const string AdsKey = "AdsWatched";
    private const string RevenueKey = "SKANIAPRev";
    private const string PriceKey = "MinIAPPrice";
    private const float Unknown = 1e9f;

    private static readonly int[] adsSKANValue = [0, 1, 10, 20, 60, 85, 200, 300];

    /// <summary>Steps for the money that was spent. The unit is the price of the cheapest purchase.</summary>
    private static readonly int[] iapsValue = [0, 1, 3, 6, 9, 11, 29, 37];

    public static void AdWatched()
    {
        Preferences.Set(AdsKey, Preferences.GetInt(AdsKey) + 1);
        SendSKAN();
    }

    public static void IAPPurchased(float value)
    {
        Preferences.Set(RevenueKey, Preferences.GetFloat(RevenueKey) + value / GetMinPrice());
        SendSKAN();
    }

    /// <summary>Saves a price, if it is lower than all earlier ones.</summary>
    public static void SetMinPrice(float value) => Preferences.Set(PriceKey, Math.Min(value, GetMinPrice()));

    public static float GetMinPrice() => Preferences.GetFloat(PriceKey, Unknown);

    public static void SendSKAN() =>
        Log.Info($"Steps reached: {GetPosition(Preferences.GetInt(AdsKey), adsSKANValue)} by videos, "
            + $"{GetPosition(Preferences.GetFloat(RevenueKey), iapsValue)} by purchases");

    /// <summary>
    /// Returns the index of the last step that is not above the value. If the value is below the first step, the result is −1.
    /// </summary>
    public static int GetPosition(float value, int[] positionArray)
    {
        var above = Array.FindIndex(positionArray, step => value < step);
        return above < 0 ? positionArray.Length - 1 : above - 1;
    }
}
