namespace Fernhallow;

/// <summary>Opens the offers with which something can be earned, and hears what was.</summary>
public sealed class OfferwallManager : Component, IOfferwall
{
    private const string PlacementName = "offerwall_unit";
    private const string BalanceKey = "currentEarnedCurrencyBalance";

    private string? offerwallPlacement;

    /// <summary>The last video among the offers was watched to its end.</summary>
    private bool videoCompleted;

    public event IOfferwall.OnOfferwallAddCredit? onOfferwallCreditAvaible;

    public event IOfferwall.OnOfferwallLoaded? onOfferwallLoadedS;

    public IOffers Service { get; init; } = new WebOffers();

    /// <summary>By which the service knows the game.</summary>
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

    /// <summary>The offers are a page of their own, not a popup of the game.</summary>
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

    /// <summary>Whoever comes back may have earned something meanwhile.</summary>
    protected override void OnFocus(bool gained)
    {
        if (gained && Service.IsConnected) Service.RequestBalance();
    }

    private static void OnBalance(int balance) => Preferences.Set(BalanceKey, balance);

    /// <summary>Nothing is given for it: what was earned comes with the balance.</summary>
    private static void OnRewardRequested(Action done) => done();

    private void OnConnected()
    {
        Log.Info("Connect Success");
        Service.RequestBalance();
    }

    /// <summary>Whoever has asked goes on, whether there are offers or not.</summary>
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
