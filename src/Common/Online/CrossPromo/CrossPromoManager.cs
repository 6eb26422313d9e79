using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Shows other games of the same makers. Which ones the service tells, for an hour; one picture of each size always lies ready.
/// </summary>
public sealed partial class CrossPromoManager : Component
{
    public enum AdDirection
    {
        None,
        Top,
        Pop,
    }

    internal const string Service = "crosspromo";

    private const string PrefsJsonKey = "CrossPromoManager.configData";
    private const string PrefsTimeKey = "CrossPromoManager.configTimeStamp";
    private const string PrefsLastImpressionTimeKey = "CrossPromoManager.lastImpressionTimeStamp";

    private static readonly CrossPromoMedia.ImageSize[] _prepared =
    [
        CrossPromoMedia.ImageSize.InterstitialLandscape, CrossPromoMedia.ImageSize.InterstitialPortrait,
        CrossPromoMedia.ImageSize.Rectangle, CrossPromoMedia.ImageSize.LargeBanner,
        CrossPromoMedia.ImageSize.InlineRectangle, CrossPromoMedia.ImageSize.Banner, CrossPromoMedia.ImageSize.Icon,
    ];

    private readonly CrossPromoNextAdSetup _nextAdSetup = new();

    private CrossPromoCurrentApplication? _appConfig;
    private string _cdnUrl = "";

    /// <summary>The first one; null when there is none.</summary>
    public static CrossPromoManager? Instance => Scenes.The<CrossPromoManager>();

    public int configCacheTime { get; init; } = 3600;

    /// <summary>Whether the player has a game already, by its name in the store. A desktop can't tell.</summary>
    public Predicate<string> IsInstalled { get; init; } = static _ => false;

    /// <summary>Where a banner and an icon stand, unless it is where their cards were made to.</summary>
    public Transform? bannerPositionTransform { get; init; }

    /// <inheritdoc cref="bannerPositionTransform"/>
    public Transform? iconPositionTransform { get; init; }

    private static string GraphApi => ServiceAddresses.Of(Service) + "/graphql";

    private static long Now => Time.Device.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Whether an address leads to a game that is there. A desktop can't tell.</summary>
    public static bool CheckUrl(string url)
    {
        Log.Info("[CrossPromo] can't check app url in editor, url: " + url);
        return false;
    }

    protected override void OnStarted()
    {
        if (Instance == this) LoadConfigIfNecessary();
    }

    /// <summary>Forgets the games that it knows, and asks the service, which may be another one by now.</summary>
    internal void Reload()
    {
        ClearCache();
        _appConfig = null;
        foreach (var size in _prepared) _nextAdSetup.SetEmptyAdInfoForPlacements(size);
        foreach (var item in _items.Values.Where(static i => i.Alive())) item.HideItem();
        LoadConfigIfNecessary();
    }

    /// <summary>The next one that starts asks the service.</summary>
    internal static void ClearCache() => Preferences.Delete(PrefsJsonKey);

    private static string Query(string id) =>
        $"query {{ application(googleId: \"{id}\") {{ id name googleId spacingLength crossSale {{ id name googleId media "
        + "{ filename imageSize enabled } weight clickUrl impressionUrl} }, cdnUrl } ";

    private void LoadConfigIfNecessary()
    {
        var known = Preferences.GetText(PrefsJsonKey);
        if (known.Length == 0 || !Preferences.Has(PrefsTimeKey))
        {
            Log.Info("[CrossPromo] Config is empty, requesting new");
            Run(LoadConfig());
            return;
        }
        var stamp = Preferences.GetText(PrefsTimeKey);
        var age = long.TryParse(stamp, CultureInfo.InvariantCulture, out var seconds) ? Now - seconds : long.MaxValue;
        if (age < configCacheTime && age >= 0)
        {
            Log.Info($"[CrossPromo] Using existent config file from {stamp} as its only {age} seconds old");
            ActivateConfig(known);
            return;
        }
        Log.Info($"Config is: {age} seconds old, requesting new");
        Run(LoadConfig());
    }

    private IEnumerator<Wait> LoadConfig()
    {
        if (Resources.Load<CrossPromoID>(CrossPromoID.Path) is not { googleId.Length: > 0 } id)
        {
            Log.Error("[CrossPromo] Store id isn't set. Cross Promo will not work.");
            yield break;
        }
        var address = GraphApi;
        // Not in the game's own thread: the very first request of a program takes its time.
        var asked = Task.Run(() => HttpRequestCore.Send(new HttpRequestMessage(HttpMethod.Post, address)
        {
            Content = new StringContent(JsonSerializer.Serialize(new { query = Query(id.googleId) }), Encoding.UTF8, "application/json"),
        }, CancellationToken), CancellationToken);
        yield return Wait.For(asked);
        if (!asked.IsCompletedSuccessfully || asked.Result is not { IsDone: true } answer)
        {
            Log.Warning("[CrossPromo] API Error: " + (asked.IsCompletedSuccessfully ? asked.Result.Error : "it was given up"));
            yield break;
        }
        if (CrossPromoData.Read(answer.Text) == null) yield break; // a good list is not replaced by none
        Log.Info("[CrossPromo] Config json from API: " + answer.Text);
        Preferences.Set(PrefsJsonKey, answer.Text);
        Preferences.Set(PrefsTimeKey, Now.ToString(CultureInfo.InvariantCulture));
        Preferences.FlushInBackground();
        ActivateConfig(answer.Text);
    }

    private void ActivateConfig(string text)
    {
        if (CrossPromoData.Read(text) is not { } config) return;
        (_appConfig, _cdnUrl) = (config.application!, config.cdnUrl);
        Log.Info($"[CrossPromo] Activating new config with {_appConfig.crossSale.Count} cross apps");
        try
        {
            CrossPromoImageFiles.Clean(_appConfig.crossSale);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[CrossPromo] old pictures can't be removed: {fault.Message}");
        }
        foreach (var size in _prepared) Run(PrepareNextAd(size));
    }

    private IEnumerator<Wait> PrepareNextAd(CrossPromoMedia.ImageSize size)
    {
        if (ChooseAppForAd(size) is not { } app)
        {
            Log.Info($"[CrossPromo] Can't prepare next ad for placement: {size}. There are no apps with media of such dimension");
            yield break;
        }
        if (ChooseMediaBySize(app, size) is not { } media)
        {
            Log.Info($"[CrossPromo]  Can't prepare next ad for placement: {size}. There are no media of such a size for app {app.name}");
            yield break;
        }
        if (CrossPromoImageFiles.PathOf(app, media) is not { } file) yield break;
        if (!File.Exists(file))
        {
            var address = $"{_cdnUrl}{Uri.EscapeDataString(app.id)}/{Uri.EscapeDataString(media.filename)}";
            if (!ServiceAddresses.IsSafe(address, source: Service)) yield break;
            var asked = Task.Run(() => WebImage.Fetch(address, CancellationToken), CancellationToken);
            yield return Wait.For(asked);
            if (!asked.IsCompletedSuccessfully || asked.Result is not { } picture) yield break; // nothing else becomes a picture
            if (!CrossPromoImageFiles.Save(file, picture)) yield break;
            Log.Info($"[CrossPromo] image url {address} saved to {file}");
        }
        _nextAdSetup.SetAdInfoForPlacements(size, app, media);
    }

    /// <summary>By weight.</summary>
    private CrossPromoPromotedApplication? ChooseAppForAd(CrossPromoMedia.ImageSize size)
    {
        if (_appConfig is not { crossSale.Count: > 0 } config)
        {
            Log.Info("[CrossPromo] can't find any application to promote, "
                + (_appConfig == null ? "app config isn't set" : "crossSale list is empty"));
            return null;
        }
        CrossPromoPromotedApplication[] candidates =
            [.. config.crossSale.Where(a => a.weight > 0 && a.media.Any(m => m.Fits(size)) && !CheckGooglePackageForInstall(a.googleId))];
        if (candidates.Length == 0) return null;
        var drawn = new Random(Time.Device.GetLocalNow().Millisecond).NextInt64(candidates.Sum(static a => (long)a.weight));
        return candidates.First(a => (drawn -= a.weight) < 0);
    }

    private static CrossPromoMedia? ChooseMediaBySize(CrossPromoPromotedApplication app, CrossPromoMedia.ImageSize size)
    {
        CrossPromoMedia[] fitting = [.. app.media.Where(m => m.enabled && m.Fits(size))];
        return fitting.Length > 0 ? Dice.Pick(fitting) : null;
    }

    private bool CheckGooglePackageForInstall(string id)
    {
        if (!IsInstalled(id)) return false;
        Log.Info($"[CrossPromo] app {id} won't be advertised as already installed");
        return true;
    }
}
