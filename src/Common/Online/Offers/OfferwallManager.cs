namespace Fernhallow;

/// <summary>Opens the page with offers, and reports what the player has earned there.</summary>
public sealed class OfferwallManager : Component, IOfferwall
{
    private const string PlacementName = "offerwall_unit";
    private const string BalanceKey = "currentEarnedCurrencyBalance";

    private string? offerwallPlacement;

    /// <summary>Whether the player watched the last ad on the page with offers to its end.</summary>
    private bool videoCompleted;

    public event IOfferwall.OnOfferwallAddCredit? onOfferwallCreditAvaible;

    public event IOfferwall.OnOfferwallLoaded? onOfferwallLoadedS;

    public IOffers Service { get; init; } = new WebOffers();

    /// <summary>Identifies the game to the service.</summary>
    public string Key { get; init; } = RuziDudaredov.KeysFile.OfferwallKey;

    public void ShowOfferwall()
    {
        var isKnown = offerwallPlacement != null;
        offerwallPlacement ??= Service.Place(PlacementName);
        if (offerwallPlacement == null)
        {
            Log.Info("CANT CONNECT TO OFFERWALL");
            return;
        }
        Log.Info("OPEN OFFERWALL " + (isKnown ? 1 : 2));
        Service.Request(offerwallPlacement);
    }

    /// <summary>Does nothing, because the offers open as a web page, not as a popup.</summary>
    public void ShowOfferwallPopUp() { }

    protected override void OnStarted()
    {
        Listen(Service, s => s.Connected += OnConnected, s => s.Connected -= OnConnected);
        Listen(Service, s => s.Answered += OnAnswered, s => s.Answered -= OnAnswered);
        Listen(Service, s => s.AdStateChanged += OnAdStateChanged, s => s.AdStateChanged -= OnAdStateChanged);
        Listen(Service, s => s.Dismissed += OnDismissed, s => s.Dismissed -= OnDismissed);
        Listen(Service, s => s.RewardRequested += OnRewardRequested, s => s.RewardRequested -= OnRewardRequested);
        Listen(Service, s => s.BalanceReceived += OnBalance, s => s.BalanceReceived -= OnBalance);
        Listen(Service, s => s.Earned += OnEarned, s => s.Earned -= OnEarned);
        if (!Service.IsConnected) Service.Connect(Key);
    }

    /// <summary>
    /// Requests the balance when the player returns to the game, because an offer may have been completed in the meantime.
    /// </summary>
    protected override void OnFocus(bool gained)
    {
        if (gained && Service.IsConnected) Service.RequestBalance();
    }

    private static void OnBalance(int balance) => Preferences.Set(BalanceKey, balance);

    /// <summary>Gives no reward here, because earned rewards are reported with the balance.</summary>
    private static void OnRewardRequested(Action done) => done();

    private void OnConnected()
    {
        Log.Info("Connect Success");
        Service.RequestBalance();
    }

    /// <summary>
    /// Shows the offers. <see cref="onOfferwallLoadedS"/> is raised even if there are none, so that the game can continue.
    /// </summary>
    private void OnAnswered(string placement, bool hasContent)
    {
        if (placement != PlacementName) return;
        if (!hasContent) Log.Info("There are no offers now.");
        onOfferwallLoadedS.Raise(static l => l());
        if (hasContent) Service.Show();
    }

    private void OnAdStateChanged(OfferAdState video) => videoCompleted = video == OfferAdState.Completed;

    private void OnDismissed()
    {
        if (videoCompleted) Service.RequestBalance();
    }

    private void OnEarned(string currency, int amount)
    {
        Log.Info($"Earned: {amount} {currency}");
        onOfferwallCreditAvaible.Raise(l => l(amount));
    }
}
