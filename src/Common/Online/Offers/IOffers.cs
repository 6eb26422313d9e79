namespace Fernhallow;

/// <summary>The state of an ad that the player watches on the page with offers.</summary>
public enum OfferAdState
{
    Started,
    Failed,
    Completed,
}

/// <summary>
/// A service with offers that earn a reward. <see cref="OfferwallManager"/> applies the game's rules and calls this interface.
/// <see cref="WebOffers"/> implements it.
/// </summary>
public interface IOffers
{
    event Action? Connected;

    /// <summary>Raised as the answer to <see cref="Request"/>, with the placement's name and whether there are offers.</summary>
    event Action<string, bool>? Answered;

    event Action<OfferAdState>? AdStateChanged;

    /// <summary>Raised when the player has closed the offers.</summary>
    event Action? Dismissed;

    /// <summary>
    /// Raised when an offer asks the game to give a reward. The argument is a callback. The offer waits until the subscriber calls it.
    /// </summary>
    event Action<Action>? RewardRequested;

    event Action<int>? BalanceReceived;

    /// <summary>Raised when the player has earned something, with the currency and the amount.</summary>
    event Action<string, int>? Earned;

    bool IsConnected { get; }

    void Connect(string key);

    /// <returns>The ID with which the offers of a placement can be requested. Null if there are none.</returns>
    string? Place(string name);

    void Request(string place);

    void Show();

    void RequestBalance();
}
