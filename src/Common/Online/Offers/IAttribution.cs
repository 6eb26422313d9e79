namespace Fernhallow;

/// <summary>A service that wants to know through which advertisement a player came, and what videos have brought.</summary>
public interface IAttribution
{
    /// <summary>Whether the player agrees to be counted.</summary>
    void SetConsent(bool isIn);

    /// <summary>From which shop the game is.</summary>
    void SetStore(string name);

    void Connect(string key);

    void Track(bool revenue);

    /// <summary>What a video has brought.</summary>
    void TrackRevenue(Impression seen);
}

/// <summary>There is no such service on a desktop; the log shows what one would be told.</summary>
public sealed class LoggedAttribution : IAttribution
{
    public void SetConsent(bool isIn) => Log.Info("Attribution: the player is " + (isIn ? "counted" : "not counted"));

    public void SetStore(string name) => Log.Info("Attribution: the game is from " + name);

    public void Connect(string key) => Log.Info("Attribution: connected");

    public void Track(bool revenue) => Log.Info("Attribution: revenue is " + (revenue ? "reported" : "not reported"));

    public void TrackRevenue(Impression seen) => Log.Info($"Attribution: {NumberText.Of(seen.Revenue ?? 0)} USD for {seen.AdUnit} "
        + $"{seen.Placement} by {seen.Network}, {seen.Instance} {seen.InstanceId}, impression {seen.AuctionId}");
}
