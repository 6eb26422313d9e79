/*
 * Shows invented games in a list, in banners and in a large advertisement. Services adds
 * MadeUpGames, which answers the requests for offers, game list and pictures from the table
 * _games, and Board builds the widgets for them. MadeUpGames replaces the handlers when it is
 * created, reloads the offers of a running game when it starts, and puts the usual handlers back
 * when it is destroyed. This order matters, because a reload before the replacement would ask the
 * usual handlers.
 */
using System.Net;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Developers' scene with advertisements for three invented games, one in each place where the game can show advertisements.
/// </summary>
public static class SisterGallery
{
    public const string Name = "Sisters";

    /// <summary>
    /// The host begins with the name under which MadeUpGames registers Picture, so that requests
    /// for these pictures arrive there.
    /// </summary>
    private const string Pictures = "https://sisters" + ServiceAddresses.BuiltInDomain + "/";

    /// <summary>
    /// Each Id is also the name of a drawing and of a picture file, so a new game needs a drawing
    /// with the same name.
    /// </summary>
    private static readonly (string Id, string Name)[] _games =
        [("sister-bottlebay", "Bottlebay Post"), ("sister-moonloaf", "Moonloaf Bakery"), ("sister-teakettle", "The Teakettle Line")];

    public static void Register() => Scenes.Register(Name, Gallery.Meadow, Services, Board, List);

    private static SceneObject Services()
    {
        foreach (var (id, _) in _games) _ = Texture.Of(Engine.Sprites.Get(id)); // starts to load the drawings
        // Clears what an earlier session stored, so that the scene asks for the invented offers
        // anew.
        CrossPromoManager.ClearCache();
        Preferences.Delete(CrossPromotionState.LAST_UPDATED_KEY);
        var services = new SceneObject("Services") { Components = { new MadeUpGames() } };
        // The scene also needs the online services. If the game is running, they exist already.
        return Zelt.Instance != null ? services : services.With(new HttpRequestCore(), new FirebaseManager(), new CrossPromoManager());
    }

    private static SceneObject List() => new("List of games") { Components = { new ZeltCrossActions() } };

    private static SceneObject Board()
    {
        ZeltCrossGameEntry[] entries = [.. _games.Select(static _ => Entry())];
        var large = new RenderTextureImage { TakesTouches = true };
        var (look, close) = (new Button { HoverScale = 1, PressDepth = 0 }, Ui.CloseButton(null));
        var page = Ui.Panel(RectLayout.Center(700, 700),
            new SceneObject("Picture") { Rect = RectLayout.Fill(20, 20, 20, 20), Components = { large, look } }, close);
        var promo = new ZeltCrossInterstatial
        {
            uiGO = page.Hidden(), _image = large, gameName = "Fernhallow", tutorialFinishedPreferenceKey = "TutorialFinished",
        };
        look.Clicked += promo.ClickPromo;
        close.Button().Clicked += () => page.Active = false;
        RenderTextureImage[] banners = [.. _games.Select(static _ => new RenderTextureImage { TakesTouches = true })];
        var others = new ZeltCrossPromo { banners = banners, gameName = "Fernhallow" };
        // The index links a tap to its banner: tap i stands for banners[i], the same array that
        // others received, so the order must stay the same.
        var column = Ui.Column(RectLayout.Column(1, 180, -40, 180, 160), 30, banners.Select((banner, i) =>
        {
            var tap = new Button();
            tap.Clicked += () => others.ClickBannerPromo(i);
            return new SceneObject("Banner") { Rect = RectLayout.Center(180, 180), Components = { banner, tap } };
        }));
        var list = Ui.Panel(RectLayout.Center(1330, 740, 0, 60), Ui.Ribbon(Ui.Key("Games_Title")),
            Ui.Row(RectLayout.Fill(40, 70, 40, 50), 20, entries.Select(static e => e.Owner)));
        // The page comes last, so the large advertisement lies in front of the list and the
        // banners.
        return Ui.Canvas(Name, 0, list, column,
            Ui.Row(RectLayout.Row(0, 100, 30, 20, 20), 8,
                Ui.TextButton("Large one", () => promo.Run(promo.TryShowPromo()), RectLayout.Center(194, 84), ButtonStyle.Secondary))
                .With(new CrossPromoExample()), page)
            .With(new ZeltCrossList { items = entries }, others, promo);
    }

    /// <summary>
    /// Creates the parts first, because each is attached to an object and also referred to by the
    /// entry. The caller reaches the finished card through the entry's Owner.
    /// </summary>
    private static ZeltCrossGameEntry Entry()
    {
        var (icon, name, install) = (new ZeltCrossGameIcon(), new ZeltCrossGameName(), new ZeltCrossInstallButton());
        var picture =
            new SceneObject("Icon") { Rect = RectLayout.At(0.5f, 1, 356, 320, 0, -20), Components = { new RenderTextureImage(), icon } };
        var line = Ui.Text("", RectLayout.At(0.5f, 0, 340, 76, 0, 118), 23, FontWeight.SemiBold);
        var entry = new ZeltCrossGameEntry { storeIcon = icon, gameName = name, installButton = install, Description = line.Label() };
        return Ui.Inset(RectLayout.Center(396, 610), picture, Ui.Text("", RectLayout.At(0.5f, 0, 356, 44, 0, 206), 30).With(name), line,
            Ui.TextButton(Ui.Key("Games_Look"), null, RectLayout.At(0.5f, 0, 280, 88, 0, 20)).With(install)).With(entry)
            .Get<ZeltCrossGameEntry>()!;
    }

    private static HttpResponseMessage Picture(HttpRequestMessage request)
    {
        // Turns the path back into an Id: the file sister-moonloaf.png gives sister-moonloaf, the
        // name of the drawing.
        var name = Path.GetFileNameWithoutExtension(request.RequestUri!.AbsolutePath);
        // Answers with status 503 as long as the drawing has no texture, which can happen while it
        // is still loading.
        return Texture.Of(Engine.Sprites.Get(name)) is { } picture
            ? new HttpResponseMessage(HttpStatusCode.OK) { Content = new ByteArrayContent(picture.ToPng()) }
            : new HttpResponseMessage(HttpStatusCode.ServiceUnavailable);
    }

    /// <summary>
    /// The games have equal weights. Each has one media entry for every image size, and these
    /// entries all name the same file.
    /// </summary>
    private static string Offers() => JsonSerializer.Serialize(new
    {
        data = new
        {
            application = new
            {
                id = "fernhallow",
                crossSale = _games.Select(static g => new
                {
                    id = g.Id,
                    name = g.Name,
                    weight = 1,
                    clickUrl = "https://store.example/" + g.Id,
                    media = Enum.GetValues<CrossPromoMedia.ImageSize>().Select(s =>
                        new CrossPromoMedia
                        {
                            filename = g.Id + ".png", imageSize = CrossPromoMedia.ImageSizeString(s)!, enabled = true,
                        }),
                }),
            },
            cdnUrl = Pictures,
        },
    });

    /// <summary>
    /// The three picture fields of a game lead to the same drawing, so Picture answers them with
    /// the same lookup by Id.
    /// </summary>
    private static string GameList() => JsonSerializer.Serialize(new
    {
        games = _games.Select(static g => new ZeltGame
        {
            name = g.Name, cross_promotion = 1, description = CrossPromoCards.Describe(g.Id).Line,
            storeIcon = $"{Pictures}{g.Id}.png", crossPromo = $"{Pictures}{g.Id}.png",
            intersitial = $"{Pictures}{g.Id}.png", androidLink = "https://store.example/" + g.Id,
            iOSLink = "https://store.example/" + g.Id,
        }),
    });

    /// <summary>
    /// Answers requests to the online services with the invented games. The usual handlers are restored at the end of the scene, because
    /// the village needs them.
    /// </summary>
    private sealed class MadeUpGames : Component
    {
        /// <summary>
        /// Actions that put back the handlers which OnCreated replaced. Without them the village
        /// would keep getting the invented answers.
        /// </summary>
        private readonly List<Action> _answers = [];

        protected override void OnCreated() => _answers.AddRange([
            ServiceClient.ReplaceBuiltInHandler("sisters", Picture),
            ServiceClient.ReplaceBuiltInHandler("crosspromo", static _ => ServiceClient.Json(Offers())),
            ServiceClient.ReplaceBuiltInHandler("games", static _ => ServiceClient.Json(GameList())),
        ]);

        protected override void OnStarted()
        {
            // Needed only if the game is running, because its CrossPromoManager existed before the
            // handlers were replaced. Otherwise Services has made a new one for the scene.
            if (Zelt.Instance != null) CrossPromoManager.Instance?.Reload();
        }

        protected override void OnDestroyed()
        {
            _answers.ForEach(static end => end());
            // Runs after the handlers are restored, so that a running game loads its usual offers
            // again.
            if (Zelt.Instance != null) CrossPromoManager.Instance?.Reload();
            CrossPromoManager.ClearCache();
            ZeltCrossActions.instance?.Owner.Destroy();
        }
    }
}
