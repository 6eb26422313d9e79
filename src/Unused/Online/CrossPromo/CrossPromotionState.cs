using System.Globalization;

namespace Fernhallow;

/// <param name="games_list">The games. Null if there is no list that is less than a day old.</param>
public delegate void CrossPromotionSuccessEvent(IReadOnlyList<ZeltGame>? games_list);

public delegate void CrossPromotionFailedEvent(string error);

/// <summary>List of other games, which is valid for a day. The game uses the list of <see cref="CrossPromoManager"/> instead.</summary>
public static class CrossPromotionState
{
    public const string DATE_FORMAT = "yyyy-MM-dd HH:mm";
    public const string LAST_UPDATED_KEY = "ZELT_CROSS_PROMOTION_LAST_UPDATED";
    internal const string Service = "games";

    public const string JSON_STRING_KEY = "ZELT_CROSS_PROMOTION_JSON_STRING";

    private static readonly ResetAtRestart _reset = new(static () => (_games, _lastUpdated) = (null, null));

    private static IReadOnlyList<ZeltGame>? _games;
    private static DateTime? _lastUpdated;

    public static event CrossPromotionSuccessEvent? SuccessGamesEvent;

    public static event CrossPromotionFailedEvent? FailedGameEvent;

    public static string URL => ServiceAddresses.Of(Service) + "/api/game/";

    public static DateTime? lastUpdated
    {
        get => _lastUpdated ??= DateTime.TryParseExact(Preferences.GetText(LAST_UPDATED_KEY), DATE_FORMAT, CultureInfo.InvariantCulture,
            DateTimeStyles.None, out var known) ? known : null;
        private set
        {
            _lastUpdated = value;
            var date = value!.Value.ToString(DATE_FORMAT, CultureInfo.InvariantCulture);
            Preferences.Set(LAST_UPDATED_KEY, date);
            Log.Info("Last updated: " + date);
        }
    }

    public static IReadOnlyList<ZeltGame>? games => lastUpdated is { } then && NTimeManager.CurrentTime - then <= TimeSpan.FromDays(1)
        ? _games ??= Read(Preferences.GetText(JSON_STRING_KEY)) : null;

    /// <summary>Stores the list in the answer of the service. An answer without a list counts as a failed call.</summary>
    public static void SuccesfullCall(string response)
    {
        if (Read(response) is not { } found)
        {
            FailedCall("The answer holds no games.");
            return;
        }
        Log.Info("WWW Succes: " + response);
        Preferences.Set(JSON_STRING_KEY, response);
        (_games, lastUpdated) = (found, NTimeManager.CurrentTime);
        SuccessGamesEvent.Raise(static l => l(games));
    }

    public static void FailedCall(string error)
    {
        Log.Info("WWW Error: " + error);
        FailedGameEvent.Raise(l => l(error));
    }

    public static void OnCacheFound() => SuccessGamesEvent.Raise(static l => l(games));

    private static IReadOnlyList<ZeltGame>? Read(string text) => ServiceJson.Read<ZeltGames>(text)?.games;
}
