/*
 * Chooses a game when the list arrives, starts loading its picture, and shows the panel once the
 * picture is there. OnGamesAreReady does the choosing through Pick and Draw; TryShowPromo is run
 * separately and only watches for the texture, so the two meet in _game and _image.
 */
namespace Fernhallow.Online;

/// <summary>Picks one game of the older list and shows it large, as soon as its picture is there.</summary>
public sealed class ZeltCrossInterstatial : Component
{
    /// <summary>
    /// At 0.2 seconds each, 52 checks wait about 10.4 seconds, after the first 2.1 of
    /// loadingTimeLogo.
    /// </summary>
    private const int Checks = 52;
    /// <summary>
    /// A limit is needed because a list may hold nothing but the game to be avoided.
    /// </summary>
    private const int Draws = 11;
    private const string WebLink = "WebLink";

    private ZeltGame? _game;

    public required SceneObject uiGO { get; init; }
    public required StageImage _image { get; init; }
    public required string gameName { get; init; }
    public float loadingTimeLogo { get; init; } = 2.1f;
    public bool hasBeenLoaded => _image.Texture != null;
    public bool cancelLoad { get; private set; }

    public static void ShowCrossPromo(string gameName) => FirebaseManager.SendEvents("Cross Promo Show", [("Game Name", gameName)]);

    public static void ClickCrossPromo(string gameName) => FirebaseManager.SendEvents("Cross Promo Click", [("Game Name", gameName)]);

    public void ClickPromo()
    {
        if (_game is not { } game) return;
        ClickCrossPromo(game.name);
        // The click is reported in any case, but only an https address is opened.
        if (game.androidLink.StartsWith("https://", StringComparison.Ordinal)) App.OpenAddress(game.androidLink);
    }

    public static void ClickBanner(string value) => ClickCrossPromo(value);

    /// <summary>
    /// Makes TryShowPromo give up at its next check.
    /// </summary>
    public void OnLevelLoad() => cancelLoad = true;

    public IEnumerator<Wait> TryShowPromo()
    {
        yield return Wait.Seconds(loadingTimeLogo);
        for (var i = 0; i < Checks && !cancelLoad; i++)
        {
            if (hasBeenLoaded)
            {
                uiGO.Active = true;
                ShowCrossPromo(_game?.name ?? "");
                yield break;
            }
            yield return Wait.Seconds(0.2f);
        }
    }

    internal ZeltGame? Pick(IReadOnlyList<ZeltGame> games)
    {
        ZeltGame[] featured = [.. games.Where(static g => g.cross_promotion >= 2)];
        ZeltGame[] promoted = [.. games.Where(static g => g.cross_promotion >= 1)];
        // Featured games go first, if there is one besides gameName. If gameName is the only
        // featured one, the draw moves on to the promoted games, or returns it when there is no
        // other.
        if (featured.Length > 1 || featured.Length == 1 && featured[0].name != gameName) return Draw(featured);
        return featured.Length == 1 && promoted.Length < 2 ? featured[0] : Draw(promoted);
    }

    protected override void OnStarted()
    {
        if (gameName.Length == 0) Log.Error("ZeltCrossInterstatial:: Add a Game Name!");
        else Listen(
            () => CrossPromotionState.SuccessGamesEvent += OnGamesAreReady, () => CrossPromotionState.SuccessGamesEvent -= OnGamesAreReady);
    }

    private ZeltGame? Draw(ZeltGame[] from)
    {
        ZeltGame? drawn = null;
        // Draws again while it hits gameName; an empty list gives null, and after 11 misses
        // gameName itself is returned.
        for (var i = 0; i < Draws && from.Length > 0 && (drawn == null || drawn.name == gameName); i++) drawn = Dice.Pick(from);
        return drawn;
    }

    private void OnGamesAreReady(IReadOnlyList<ZeltGame>? games)
    {
        Log.Info("OnGames Ready");
        if (games == null || Pick(games) is not { } picked) return;
        // Set before the picture loads, since TryShowPromo reports this name as soon as the
        // texture is there.
        _game = picked;
        Preferences.Set(WebLink, picked.androidLink);
        Run(ZeltCrossPicture.ShowFrom(_image, picked.intersitial, Ending));
    }
}
