namespace Fernhallow;

/// <summary>
/// Selects a game from <see cref="CrossPromotionState"/>, and shows a large advertisement for it as soon as the image is loaded.
/// </summary>
public sealed class ZeltCrossInterstatial : Component
{
    private const int Checks = 52;
    private const int Draws = 11;
    private const string WebLink = "WebLink";
    private const string ImgIntersitial = "ImgIntersitial";

    /// <summary>
    /// Size limit for images that are stored in the preferences, in bytes. The preferences are written often, and larger images would make
    /// this slow.
    /// </summary>
    private const int MaxCachedBytes = 1 << 20;

    private Routine? _loading;

    public required SceneObject uiGO { get; init; }
    public required RenderTextureImage _image { get; init; }
    public required string gameName { get; init; }

    /// <summary>Name of the preference that shows whether the player has finished the tutorial.</summary>
    public required string tutorialFinishedPreferenceKey { get; init; }

    public float loadingTimeLogo { get; init; } = 2.1f;

    /// <summary>Whether the image comes from an earlier session. This happens when no new image could be downloaded.</summary>
    public bool usingMemory { get; private set; }

    public ZeltGame? game
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    public bool hasBeenLoaded { get; private set; }
    public bool cancelLoad { get; private set; }

    public static void ShowCrossPromo(string gameName) => ReportEvent("Cross Promo Show", gameName);

    public static void ClickCrossPromo(string gameName) => ReportEvent("Cross Promo Click", gameName);

    /// <summary>Reports an event that contains only the name of the game.</summary>
    internal static void ReportEvent(string what, string gameName) =>
        FirebaseAnalyticsManager.SendEngineAnalitics(what, new Dictionary<string, object> { ["Game Name"] = gameName });

    public void ClickPromo()
    {
        if (game is not { } shown) return;
        ClickCrossPromo(shown.name);
        if (LinkOf(shown) is var link && link.StartsWith("https://", StringComparison.Ordinal)) App.OpenAddress(link);
    }

    public static void ClickBanner(string value) => ClickCrossPromo(value);

    public void OnLevelLoad() => cancelLoad = true;

    /// <summary>Shows the image of the advertised game. If an image from an earlier session is already shown, nothing happens.</summary>
    public void Refresh()
    {
        if (game is not { } shown || usingMemory) return;
        Preferences.Set(WebLink, LinkOf(shown));
        SetPicture(shown.intersitial);
    }

    /// <inheritdoc cref="ZeltCrossImage.SetPicture"/>
    public void SetPicture(string path, bool isExternal = true)
    {
        _loading?.Stop();
        _loading = Run(isExternal ? DownloadImg(path) : ShowOwn(path));
    }

    public IEnumerator<Wait> TryShowPromo()
    {
        yield return Wait.Seconds(loadingTimeLogo);
        for (var check = 1; !hasBeenLoaded; check++)
        {
            if (cancelLoad || check == Checks) yield break;
            yield return Wait.Seconds(0.2f);
        }
        uiGO.Active = true;
        ShowCrossPromo(game?.name ?? "");
    }

    internal ZeltGame? Pick(IReadOnlyList<ZeltGame> games)
    {
        ZeltGame[] featured = [.. games.Where(static g => g.cross_promotion >= 2)];
        ZeltGame[] promoted = [.. games.Where(static g => g.cross_promotion >= 1)];
        if (featured.Length > 1 || featured.Length == 1 && featured[0].name != gameName) return Draw(featured);
        return featured.Length == 1 && promoted.Length < 2 ? featured[0] : Draw(promoted);
    }

    /// <summary>Subscribes to the list of games while the component is enabled.</summary>
    protected override void OnCreated()
    {
        if (gameName.Length == 0) Log.Error("ZeltCrossInterstatial:: Add a Game Name!");
        if (tutorialFinishedPreferenceKey.Length == 0) Log.Error("ZeltCrossInterstatial:: Add the preference key of the tutorial!");
        if (gameName.Length == 0 || tutorialFinishedPreferenceKey.Length == 0) return;
        Listen(() => CrossPromotionState.SuccessGamesEvent += OnGamesAreReady,
            () => CrossPromotionState.SuccessGamesEvent -= OnGamesAreReady, whileEnabled: true);
    }

    protected override void OnDestroyed() => _image.Texture?.Release();

    private static string LinkOf(ZeltGame shown) => OperatingSystem.IsAndroid() ? shown.androidLink : shown.iOSLink;

    private static byte[]? ReadCachedImage()
    {
        var text = Preferences.GetText(ImgIntersitial);
        var bytes = new byte[text.Length];
        var isKnown = Convert.TryFromBase64String(text, bytes, out var length) && Texture.IsImage(bytes.AsSpan(0, length));
        return isKnown ? bytes[..length] : null;
    }

    private ZeltGame? Draw(ZeltGame[] from)
    {
        ZeltGame? drawn = null;
        for (var i = 0; i < Draws && from.Length > 0 && (drawn == null || drawn.name == gameName); i++) drawn = Dice.Pick(from);
        return drawn;
    }

    private void OnGamesAreReady(IReadOnlyList<ZeltGame>? games)
    {
        Log.Info("OnGames Ready");
        if (games != null && Pick(games) is { } picked) game = picked;
    }

    private IEnumerator<Wait> ShowOwn(string name)
    {
        yield return Wait.For(Run(ZeltCrossImage.ShowOwn(_image, name)));
        hasBeenLoaded = true;
    }

    private IEnumerator<Wait> DownloadImg(string url)
    {
        hasBeenLoaded = false;
        var isSafe = ServiceAddresses.IsSafe(url, source: CrossPromotionState.Service);
        var asked = isSafe ? Task.Run(() => WebImage.Fetch(url, CancellationToken), CancellationToken) : Task.FromResult<byte[]?>(null);
        yield return Wait.For(asked);
        var fetched = asked.IsCompletedSuccessfully ? asked.Result : null;
        if (fetched == null) Log.Info("No internet conection or couldn't download the image");
        else if (fetched.Length <= MaxCachedBytes) Preferences.Set(ImgIntersitial, Convert.ToBase64String(fetched));
        if ((fetched ?? ReadCachedImage()) is not { } picture) yield break;
        usingMemory = fetched == null;
        _image.Texture?.Release();
        _image.Texture = Texture.FromPng(picture);
        hasBeenLoaded = true;
    }
}
