namespace Fernhallow;

/// <summary>Save data that the offers of free coins and free gems have in common.</summary>
public interface IFreeAdsSaveData
{
    /// <summary>Number of ads watched since the last refill, despite the property's name.</summary>
    int RemainingAds { get; set; }

    string DateToRefreshAds { get; set; }
}
