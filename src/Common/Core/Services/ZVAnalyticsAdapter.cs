/*
 * Turns game events, ad impressions, purchases and currency changes into parameter lists and hands
 * them to Analytics. Events leave through SendIfOn, which checks the component's switch, and
 * Analytics.Send then checks the player's privacy. The SendEvent methods turn values into text
 * first, while the Track methods skip that step and keep amounts as numbers. Running totals are
 * kept in Preferences: the ad and purchase methods raise them, and SessionStart reports them as
 * user properties.
 */
using System.Globalization;

namespace Fernhallow;

public enum AnalyticProviders
{
    Engine,
    Firebase,
    AdMediation,
}

/// <summary>
/// Takes all events about the use of the game and passes them to <see cref="Analytics"/>. Nothing is passed on if the player is a minor or
/// has opted out.
/// </summary>
public sealed partial class ZVAnalyticsAdapter : Component
{
    public const string TotalSessionsProp = "Analytics.User.Total_Sessions";
    public const string InstallTimeStampProp = "Analytics.User.Install_TimeStamp";
    public const string TotalAdsWatchedProp = "Analytics.User.Total_Ads_Watched";
    public const string TotalPurchasesProp = "Analytics.User.Total_Purchases";
    public const string TotalSpendProp = "Analytics.User.Total_Spend";
    public const string IAPPurchaseEvent = "iap_purchase";
    public const string AdImpressionEvent = "ad_impression";
    public const string CurrencyEarnedEvent = "earn_virtual_currency";
    public const string CurrencySpentEvent = "spend_virtual_currency";
    public const string VirtualCurrencyNameParam = "virtual_currency_name";
    public const string ValueParam = "value";
    public const string ItemNameParam = "item_name";

    private const int MaxNameLength = 40;

    /// <summary>
    /// Catalogue is static, so its products would otherwise carry over into the restarted game.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(() => Catalogue = []);

    public bool usesFirebaseAnalytics { get; set; } = true;

    public static void SendEvent(string eventName, IReadOnlyDictionary<string, object>? data = null)
    {
        if (!CCPA.isMinor()) SendIfOn(eventName, Texts(data));
    }

    /// <summary>Sends an event with a single parameter.</summary>
    public static void SendEvent(string eventName, string parameter, object value) =>
        SendEvent(eventName, new Dictionary<string, object> { [parameter] = value });

    public static void SendEventTo(string eventName, IReadOnlyDictionary<string, object> data, IEnumerable<AnalyticProviders> providers)
    {
        // Only a Firebase entry sends the event, and other providers are skipped silently. A
        // provider that is listed twice sends it twice.
        foreach (var provider in providers)
        {
            if (provider == AnalyticProviders.Firebase) SendIfOn(eventName, Texts(data));
        }
    }

    public static void SendEventTo(string eventName, IEnumerable<AnalyticProviders> providers)
    {
        foreach (var provider in providers)
        {
            switch (provider)
            {
                case AnalyticProviders.Firebase:
                    // This overload has no data, so the event carries only what Analytics.Send
                    // adds: the time, the level and the user's id.
                    SendIfOn(eventName, []);
                    break;
                case AnalyticProviders.Engine:
                    Log.Warning("The engine's analytics is not supported at the moment");
                    break;
                case AnalyticProviders.AdMediation:
                    Log.Warning("The ad mediation service's analytics is not supported at the moment");
                    break;
                default:
                    // Providers are handled in order, so events for earlier entries have already
                    // been sent when an unknown value throws.
                    throw new ArgumentOutOfRangeException(nameof(providers), provider, null);
            }
        }
    }

    public static void SetUserProperty(string property, string value)
    {
        if (CCPA.isMinor()) return;
        Log.Info("Analytics. SetUserProperty: '" + property + "', value: " + value);
        if (IsOn) Analytics.SetUserProperty(property, value);
    }

    /// <summary>Counts the session and sends the player's properties, such as the number of sessions and purchases.</summary>
    public static void SessionStart(IReadOnlyDictionary<string, string>? gameSpecificUserProperties = null)
    {
        // The count is saved whatever the privacy settings are, because only SetUserProperty
        // checks them.
        var total = Preferences.GetInt(TotalSessionsProp) + 1;
        Preferences.Set(TotalSessionsProp, total);
        var now = Time.Device.GetUtcNow().ToUnixTimeSeconds();
        // Parsing fails if no readable time is saved, as in the first session. The install time
        // then becomes now, and the days since the install come out as 0.
        if (!long.TryParse(Preferences.GetText(InstallTimeStampProp), CultureInfo.InvariantCulture, out var install))
        {
            install = now;
            Preferences.Set(InstallTimeStampProp, now.ToString(CultureInfo.InvariantCulture));
        }
        SetUserProperty("user_total_sessions", Text(total));
        // Integer division counts full days only: 172,799 seconds give 1, and 172,800 give 2.
        SetUserProperty("user_install_days", Text((now - install) / 86400));
        // The date is in UTC, so it can differ from the player's local date.
        SetUserProperty(
            "user_install_date", DateTimeOffset.FromUnixTimeSeconds(install).ToString("yyyyMMdd", CultureInfo.InvariantCulture));
        SetUserProperty("user_total_ads_watched", Text(Preferences.GetInt(TotalAdsWatchedProp)));
        SetUserProperty("user_total_purchases", Text(Preferences.GetInt(TotalPurchasesProp)));
        // The total is stored as text because it has decimals. It stays "0" until
        // TrackPurchasedProductEvent writes a sum.
        SetUserProperty("user_total_spend", Preferences.GetText(TotalSpendProp, "0"));
        foreach (var (property, value) in gameSpecificUserProperties ?? new Dictionary<string, string>()) SetUserProperty(property, value);
    }

    public static void TrackAdImpressionEvent(string adSource, string placementName, string adFormat, double revenue, string adName)
    {
        Log.Info($"Analytics. Event: '{AdImpressionEvent}', placement '{placementName}', format '{adFormat}', revenue {Text(revenue)}");
        Preferences.Set(TotalAdsWatchedProp, Preferences.GetInt(TotalAdsWatchedProp) + 1);
        // The list goes straight to SendIfOn, because SendEvent would turn the revenue into text,
        // which the service can't add up.
        SendIfOn(AdImpressionEvent,
        [
            ("ad_platform", "mediation"), ("ad_source", adSource), ("placement_name", placementName), ("ad_format", adFormat),
            ("currency", "USD"), (ValueParam, revenue), ("ad_name", adName),
        ]);
    }

    public static void TrackCurrencyEarnedEvent(string currencyName, int amount, string source) =>
        TrackCurrency(CurrencyEarnedEvent, currencyName, amount, "source", source);

    public static void TrackCurrencySpentEvent(string currencyName, int amount, string sink) =>
        TrackCurrency(CurrencySpentEvent, currencyName, amount, "item_name", sink);

    public static bool IsEnabled() => !CCPA.isMinor();

    /// <summary>
    /// The limit itself is excluded: a name of 39 characters passes, and one of 40 doesn't.
    /// </summary>
    public static bool IsEventNameValid(string eventName) => eventName.Length < MaxNameLength;

    protected override void OnCreated()
    {
        // An adapter that isn't the one Scenes.The returns destroys its owner, so the switch that
        // IsOn reads stays on a single component.
        if (Scenes.The<ZVAnalyticsAdapter>() == this) Owner.KeepAcrossScenes();
        else Owner.Destroy();
    }

    /// <summary>Whether events are passed on. True even before the adapter exists, because <see cref="Analytics"/> stores them.</summary>
    private static bool IsOn => Scenes.The<ZVAnalyticsAdapter>()?.usesFirebaseAnalytics ?? true;

    /// <summary>
    /// The text in where labels the name in the log line only. In the event, the source and the
    /// sink both travel under ItemNameParam.
    /// </summary>
    private static void TrackCurrency(string eventName, string currency, int amount, string where, string name)
    {
        Log.Info($"Analytics. Event: '{eventName}', Params: {{ 'virtual_currency_name': '{currency}' "
            + $"'value': '{Text(amount)}' '{where}': '{name}'}}");
        // Analytics expects integers as long, so the amount is cast before it is boxed.
        SendIfOn(eventName, [(VirtualCurrencyNameParam, currency), (ValueParam, (long)amount), (ItemNameParam, name)]);
    }

    private static void SendIfOn(string eventName, IReadOnlyList<(string, object)> parameters)
    {
        if (IsOn) Analytics.Send(eventName, parameters);
    }

    /// <summary>
    /// Null data gives an empty list, and entries with an empty key are dropped.
    /// </summary>
    private static List<(string, object)> Texts(IReadOnlyDictionary<string, object>? data) =>
        [.. (data ?? new Dictionary<string, object>())
            .Where(static p => p.Key.Length > 0).Select(static p => (p.Key, (object)Text(p.Value)))];

    /// <summary>
    /// The order of the cases matters: float, double and DateTime are IFormattable too, so they
    /// must come first to reach NumberText. An int such as 1500 becomes "1500" in every culture, a
    /// bool falls through to ToString, and null becomes an empty text.
    /// </summary>
    private static string Text(object? value) => value switch
    {
        float number => NumberText.Of(number),
        double number => NumberText.Of(number),
        DateTime date => NumberText.Of(date),
        IFormattable other => other.ToString(null, CultureInfo.InvariantCulture),
        _ => value?.ToString() ?? "",
    };
}
