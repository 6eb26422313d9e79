namespace Fernhallow;

/// <summary>How far a video among the offers has come.</summary>
public enum OfferAdState
{
    Started,
    Failed,
    Completed,
}

/// <summary>
/// A service with things to do that earn something. <see cref="OfferwallManager"/> has the rules and talks to this; <see cref="WebOffers"/>
/// stands behind it.
/// </summary>
public interface IOffers
{
    event Action? Connected;

    /// <summary>The answer to <see cref="Request"/>: the placement's name, and whether there is something to show.</summary>
    event Action<string, bool>? Answered;

    event Action<OfferAdState>? AdStateChanged;

    /// <summary>The player has left the offers.</summary>
    event Action? Dismissed;

    /// <summary>Something on the page wants a reward given. It waits until the argument is called.</summary>
    event Action<Action>? RewardRequested;

    event Action<int>? BalanceReceived;

    /// <summary>A currency and how much of it.</summary>
    event Action<string, int>? Earned;

    bool IsConnected { get; }

    void Connect(string key);

    /// <returns>With what the offers of a placement are asked for; null when there can't be any.</returns>
    string? Place(string name);

    void Request(string place);

    void Show();

    void RequestBalance();
}
