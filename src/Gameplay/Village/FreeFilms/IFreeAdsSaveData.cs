namespace Fernhallow;

/// <summary>Save data that the offers of free coins and free gems have in common.</summary>
public interface IFreeAdsSaveData
{
    /// <summary>Number of ads that the player has watched since new ads became available, despite the property's name.</summary>
    int RemainingAds { get; set; }

    string DateToRefreshAds { get; set; }
}
