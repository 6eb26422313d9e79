namespace Fernhallow.Bench;

/// <summary>Lets a simulated player watch ads.</summary>
internal static class AdViewer
{
    /// <summary>Seconds from the end of an ad until the reward is on the screen.</summary>
    private const float RewardSeconds = 2;

    /// <summary>Waits until the current ad has ended and the game has shown the reward.</summary>
    internal static void WatchToEnd(Action<float> wait)
    {
        do wait(1);
        while (Scenes.Find<AdService>() is { Screen.Active: true });
        wait(RewardSeconds);
    }
}
