namespace Fernhallow;

/// <summary>Checks and texts that the offers of both stores have in common.</summary>
internal static class Offers
{
    /// <summary>Whether the tutorial of the clothes store is running. Nothing can be bought during this time.</summary>
    internal static bool IsBlockedByTutorial()
    {
        if (!FeatureTutorials.IsClothingTutorialActive) return false;
        Log.Info("ClothingTutorialController is active");
        return true;
    }

    internal static bool CanBeTapped(object? item, CurrencyType? currency)
    {
        if (IsBlockedByTutorial()) return false;
        if (item == null) Log.Error("StoreClotheData is null");
        else if (currency == CurrencyType.None) Log.Error("CurrencyType is None");
        return item != null && currency != CurrencyType.None;
    }

    internal static string TimeLeft(DateTime end) => TimeUtils.GetTimeLeftText(end - NTimeManager.CurrentTime);
}
