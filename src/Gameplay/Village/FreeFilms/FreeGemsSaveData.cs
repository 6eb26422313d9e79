namespace Fernhallow;

/// <summary>Save data of the offer of free gems.</summary>
public sealed class FreeGemsSaveData : IFreeAdsSaveData
{
    public int remainingAds;
    public string dateToRefreshAds = "";

    int IFreeAdsSaveData.RemainingAds { get => remainingAds; set => remainingAds = value; }

    string IFreeAdsSaveData.DateToRefreshAds { get => dateToRefreshAds; set => dateToRefreshAds = value; }
}
