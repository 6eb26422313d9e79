namespace Fernhallow;

/// <summary>What all offers of both stores ask and show.</summary>
internal static class Offers
{
    /// <summary>While the player is shown how boxes work, nothing else is sold.</summary>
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
