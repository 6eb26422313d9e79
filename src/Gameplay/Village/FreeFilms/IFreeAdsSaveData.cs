namespace Fernhallow;

/// <summary>What both offers save.</summary>
public interface IFreeAdsSaveData
{
    /// <summary>Despite its name: how many were watched since the last refill.</summary>
    int RemainingAds { get; set; }

    string DateToRefreshAds { get; set; }
}
