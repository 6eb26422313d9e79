/*
 * Asks the offers service for a page and for the player's balance through HttpRequestCore, whose
 * answers arrive in callbacks. ShowOfferwall remembers the placement's address, and that address
 * later tells OnFocus that a return to the game is worth a new balance request. GetBalance stores
 * the total and raises one credit event for each earning.
 */
namespace Fernhallow.Online;

/// <summary>
/// Opens a page on which something can be earned, and hears what was. Without an address of that service there are no offers, and whoever
/// asked is told so.
/// </summary>
public sealed class OfferwallManager : Component, IOfferwall
{
    private const string PlacementName = "offerwall_unit";
    private const string BalanceKey = "currentEarnedCurrencyBalance";

    private string? offerwallPlacement;

    public event Action<int>? onOfferwallCreditAvaible;

    /// <summary>
    /// Raised when an answer has come, with offers or without, so it does not prove that a page was
    /// opened.
    /// </summary>
    public event Action? onOfferwallLoadedS;

    private static string Service => ServiceAddresses.Of("offers");

    public void ShowOfferwall()
    {
        // Logs 2 at the first opening, while no placement is remembered, and 1 later.
        Log.Info("OPEN OFFERWALL " + (offerwallPlacement == null ? 2 : 1));
        offerwallPlacement ??= $"{Service}/placements/{PlacementName}";
        HttpRequestCore.Instance?.HTTPGET(offerwallPlacement, answer =>
        {
            if (answer.IsDone && Answers.Read<Placement>(answer.Text) is { content.Length: > 0 } placement)
            {
                // An answer for another placement is dropped without an event.
                if (placement.name != PlacementName) return;
                onOfferwallLoadedS.Raise();
                if (placement.content.StartsWith("https://", StringComparison.Ordinal)) App.OpenAddress(placement.content);
                return;
            }
            Log.Info("There are no offers now.");
            onOfferwallLoadedS.Raise();
        });
    }

    protected override void OnStarted() => GetBalance();

    /// <summary>Whoever comes back may have earned something meanwhile.</summary>
    protected override void OnFocus(bool gained)
    {
        if (gained && offerwallPlacement != null) GetBalance();
    }

    private void GetBalance()
    {
        if (Service.EndsWith(ServiceAddresses.BuiltIn, StringComparison.Ordinal)) return;
        HttpRequestCore.Instance?.HTTPGET($"{Service}/balance", answer =>
        {
            if (!answer.IsDone || Answers.Read<Balance>(answer.Text) is not { } balance) return;
            // The service's total replaces the stored one before credits are raised, so a listener
            // that reads it finds the new total. Earnings of 5 and 10 raise two events, not one of
            // 15.
            Preferences.Set(BalanceKey, balance.balance);
            foreach (var earned in balance.earned)
            {
                Log.Info($"Earned: {earned.amount} {earned.currency}");
                onOfferwallCreditAvaible.Raise(earned.amount);
            }
        });
    }

    private sealed class Placement
    {
        public string name { get; init; } = "";

        /// <summary>The address of the page with the offers.</summary>
        public string content { get; init; } = "";
    }

    private sealed class Balance
    {
        public int balance { get; init; }
        public IReadOnlyList<Earned> earned { get; init; } = [];
    }

    private sealed class Earned
    {
        public string currency { get; init; } = "";
        public int amount { get; init; }
    }
}
