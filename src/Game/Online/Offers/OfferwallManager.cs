using System.Text.Json;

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

    public event Action? onOfferwallLoadedS;

    private static string Service => ServiceAddresses.Of("offers");

    public void ShowOfferwall()
    {
        Log.Info("OPEN OFFERWALL " + (offerwallPlacement == null ? 2 : 1));
        offerwallPlacement ??= $"{Service}/placements/{PlacementName}";
        HttpRequestCore.Instance?.HTTPGET(offerwallPlacement, answer =>
        {
            if (answer.IsDone && Read<Placement>(answer.Text) is { content.Length: > 0 } placement)
            {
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

    private static T? Read<T>(string text) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private void GetBalance()
    {
        if (Service.EndsWith(ServiceAddresses.BuiltIn, StringComparison.Ordinal)) return;
        HttpRequestCore.Instance?.HTTPGET($"{Service}/balance", answer =>
        {
            if (!answer.IsDone || Read<Balance>(answer.Text) is not { } balance) return;
            Preferences.Set(BalanceKey, balance.balance);
            foreach (var (currency, amount) in balance.earned ?? [])
            {
                Log.Info($"Earned: {amount} {currency}");
                onOfferwallCreditAvaible.Raise(amount);
            }
        });
    }

    /// <param name="content">The address of the page with the offers.</param>
    private sealed record Placement(string name, string? content);

    private sealed record Balance(int balance, IReadOnlyList<Earned>? earned);

    private sealed record Earned(string currency, int amount);
}
