/*
 * Fetches offers and balances over HTTP and turns the answers into events. Request keeps the page
 * address it receives and raises Answered, and Show opens that page, so Show does nothing before a
 * successful Request. Connect comes first because it stores the key that later requests carry.
 */
namespace Fernhallow;

/// <summary>
/// Offers on a web page. If the service has no address, a request is answered with the information that there are no offers.
/// </summary>
public sealed class WebOffers : IOffers
{
    private string _key = "";
    private string _page = "";

    public event Action? Connected;
    public event Action<string, bool>? Answered;
    public event Action<int>? BalanceReceived;
    public event Action<string, int>? Earned;

    /// <summary>Never raised, because the game can't see what happens in the browser.</summary>
    public event Action<OfferAdState>? AdStateChanged { add { } remove { } }

    /// <inheritdoc cref="AdStateChanged"/>
    public event Action? Dismissed { add { } remove { } }

    /// <inheritdoc cref="AdStateChanged"/>
    public event Action<Action>? RewardRequested { add { } remove { } }

    public bool IsConnected { get; private set; }

    private static string Service => ServiceAddresses.Of("offers");

    public void Connect(string key)
    {
        _key = key;
        // Without an address, IsConnected stays false and Connected isn't raised. Otherwise the
        // key and the flag are set before the event, because OfferwallManager requests the balance
        // inside its handler.
        if (!ServiceAddresses.IsSet("offers")) return;
        IsConnected = true;
        Connected.Raise();
    }

    public string Place(string name) => name;

    public void Request(string place) => SendRequest("/placements/" + place, answer =>
    {
        // A failed answer or one for another placement clears the page of an earlier request. The
        // page is stored before Answered is raised, because the subscriber may call Show at once.
        _page = answer.IsDone && ServiceJson.Read<Placement>(answer.Text) is { } found && found.name == place ? found.content : "";
        Answered.Raise(place, _page.Length > 0);
    });

    public void Show()
    {
        if (_page.StartsWith("https://", StringComparison.Ordinal)) ExternalLinks.Open(_page, _page);
    }

    public void RequestBalance() => SendRequest("/balance", answer =>
    {
        // After a failed or unreadable answer no event is raised, so the saved balance stays as it
        // was.
        if (!answer.IsDone || ServiceJson.Read<Balance>(answer.Text) is not { } balance) return;
        BalanceReceived.Raise(balance.balance);
        foreach (var earned in balance.earned) Earned.Raise(earned.currency, earned.amount);
    });

    /// <summary>
    /// If there is no HttpRequestCore, nothing is sent and onAnswered is never called.
    /// </summary>
    private void SendRequest(string what, Action<FinishedRequest> onAnswered) =>
        HttpRequestCore.Instance?.HTTPGET(
            Service + what, _key.Length > 0 ? new Dictionary<string, string> { ["key"] = _key } : null, onAnswered);

    private sealed class Placement
    {
        public string name { get; init; } = "";

        /// <summary>Address of the page with the offers.</summary>
        public string content { get; init; } = "";
    }

    private sealed class Balance
    {
        public int balance { get; init; }
        public IReadOnlyList<Earning> earned { get; init; } = [];
    }

    private sealed class Earning
    {
        public string currency { get; init; } = "";
        public int amount { get; init; }
    }
}
