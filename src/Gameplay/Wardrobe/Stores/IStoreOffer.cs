namespace Fernhallow;

/// <summary>Saved values that both stores have in common, besides the offers themselves.</summary>
public interface IStoreOffer
{
    ref int RemainingRefreshAds { get; }
    ref bool IsTimerActive { get; }
    ref string TimerEnd { get; }
    ref int TotalRefreshedTimes { get; }
}
