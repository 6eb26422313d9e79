namespace Fernhallow;

/// <summary>What both stores save of their offer besides what lies there.</summary>
public interface IStoreOffer
{
    ref int RemainingRefreshAds { get; }
    ref bool IsTimerActive { get; }
    ref string TimerEnd { get; }
    ref int TotalRefreshedTimes { get; }
}
