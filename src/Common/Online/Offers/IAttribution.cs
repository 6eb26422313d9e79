namespace Fernhallow;

/// <summary>A service that tracks which advertisement has brought a player to the game, and the revenue of ads in the game.</summary>
public interface IAttribution
{
    /// <summary>Tells the service whether the player may be tracked.</summary>
    void SetConsent(bool isIn);

    /// <summary>Tells the service in which store the player got the game.</summary>
    void SetStore(string name);

    void Connect(string key);

    void Track(bool revenue);

    /// <summary>Reports the revenue of an ad.</summary>
    void TrackRevenue(Impression seen);
}

/// <summary>Writes everything to the log. There is no real attribution service for desktop computers.</summary>
public sealed class LoggedAttribution : IAttribution
{
    public void SetConsent(bool isIn) => Log.Info("Attribution: the player is " + (isIn ? "counted" : "not counted"));

    public void SetStore(string name) => Log.Info("Attribution: the game is from " + name);

    public void Connect(string key) => Log.Info("Attribution: connected");

    public void Track(bool revenue) => Log.Info("Attribution: revenue is " + (revenue ? "reported" : "not reported"));

    public void TrackRevenue(Impression seen) => Log.Info($"Attribution: {NumberText.Of(seen.Revenue ?? 0)} USD for {seen.AdUnit} "
        + $"{seen.Placement} by {seen.Network}, {seen.Instance} {seen.InstanceId}, impression {seen.AuctionId}");
}
