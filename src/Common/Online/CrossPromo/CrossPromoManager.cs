using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Advertises other games of the same developer. The service sends a list of games, which is used for an hour. One picture of each size is
/// always loaded in advance.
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

    /// <summary>The first instance in the loaded scenes. Null if there is none.</summary>
    public static CrossPromoManager? Instance => Scenes.The<CrossPromoManager>();

    public int configCacheTime { get; init; } = 3600;

    /// <summary>
    /// Whether a game is already installed, by its name in the store. A desktop computer can't check this, so the default is always false.
    /// </summary>
    public Predicate<string> IsInstalled { get; init; } = static _ => false;

    /// <summary>The position at which the card appears. If it is null, the card stays where it was built.</summary>
    public Transform? bannerPositionTransform { get; init; }

    /// <inheritdoc cref="bannerPositionTransform"/>
    public Transform? iconPositionTransform { get; init; }

    private static string GraphApi => ServiceAddresses.Of(Service) + "/graphql";

    private static long Now => Time.Device.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Whether a link leads to an installed game. A desktop computer can't check this, so the result is always false.</summary>
    public static bool CheckUrl(string url)
    {
        Log.Info("[CrossPromo] can't check app url in editor, url: " + url);
        return false;
    }

    protected override void OnStarted()
    {
        if (Instance == this) LoadConfigIfNecessary();
    }

    /// <summary>Clears the list of games and requests a new one, because the address of the service may have changed.</summary>
    internal void Reload()
    {
        ClearCache();
        _appConfig = null;
        foreach (var size in _prepared) _nextAdSetup.SetEmptyAdInfoForPlacements(size);
        foreach (var item in _items.Values.Where(static i => i.Alive())) item.HideItem();
        LoadConfigIfNecessary();
    }

    /// <summary>Deletes the saved list of games, so that the next start requests a new one.</summary>
    internal static void ClearCache() => Preferences.Delete(PrefsJsonKey);

    private static string Query(string id) =>
        $"query {{ application(googleId: \"{id}\") {{ id name googleId spacingLength crossSale {{ id name googleId media "
        + "{ filename imageSize enabled } weight clickUrl impressionUrl} }, cdnUrl } ";

    private void LoadConfigIfNecessary()
    {
        var savedConfig = Preferences.GetText(PrefsJsonKey);
        if (savedConfig.Length == 0 || !Preferences.Has(PrefsTimeKey))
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
            ActivateConfig(savedConfig);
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
        // The request runs on a background thread, because the first request of a program takes some time.
        var pending = Task.Run(() => HttpRequestCore.Send(new HttpRequestMessage(HttpMethod.Post, address)
        {
            Content = new StringContent(JsonSerializer.Serialize(new { query = Query(id.googleId) }), Encoding.UTF8, "application/json"),
        }, CancellationToken), CancellationToken);
        yield return Wait.For(pending);
        if (!pending.IsCompletedSuccessfully || pending.Result is not { IsDone: true } answer)
        {
            Log.Warning("[CrossPromo] API Error: " + (pending.IsCompletedSuccessfully ? pending.Result.Error : "it was cancelled"));
            yield break;
        }
        if (CrossPromoData.Read(answer.Text) == null) yield break; // an invalid answer must not replace a valid list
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
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[CrossPromo] old pictures can't be removed: {exception.Message}");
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
            var pending = Task.Run(() => WebImage.Fetch(address, CancellationToken), CancellationToken);
            yield return Wait.For(pending);
            // the download has failed, or wasn't a picture
            if (!pending.IsCompletedSuccessfully || pending.Result is not { } picture) yield break;
            if (!CrossPromoImageFiles.Save(file, picture)) yield break;
            Log.Info($"[CrossPromo] image url {address} saved to {file}");
        }
        _nextAdSetup.SetAdInfoForPlacements(size, app, media);
    }

    /// <summary>Chooses a game at random. Games with a higher weight are chosen more often.</summary>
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
