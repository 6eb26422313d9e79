/*
 * Lets both cross-promotion systems run on three made-up games without a real service. MadeUpGames
 * answers their requests with lists written by Newer and Older and with pictures drawn from the
 * game's own files. Services come before Board in the scene, and the buttons of Board ask
 * CrossPromoManager for its places, while the older list has its own components on the canvas.
 * When the scene goes, so do the answers.
 */
using System.Net;
using System.Text.Json;
using Fernhallow.Online;

namespace Fernhallow;

/// <summary>The developers' scene with three games that don't exist, shown at every place, by the newer and by the older list.</summary>
public static class SisterGallery
{
    public const string Name = "Sisters";

    /// <summary>
    /// Its host begins with the name under which MadeUpGames answers for pictures, so the two must
    /// stay alike. The constant also hides the class of the same name, which is why that is written
    /// Engine.Pictures here.
    /// </summary>
    private const string Pictures = "https://sisters" + ServiceAddresses.BuiltIn + "/";

    private static readonly (string Id, string Name)[] _games =
        [("sister-bottlebay", "Bottlebay Post"), ("sister-moonloaf", "Moonloaf Bakery"), ("sister-teakettle", "The Teakettle Line")];

    public static void Register() => Scenes.Register(Name, Meadow, Services, Board);

    private static SceneObject Meadow() => new("Meadow")
    {
        Components = { new Camera { LensSize = 2.4f, Background = Color.Hex("#9CC963") } },
    };

    private static SceneObject Services()
    {
        // Asks for the textures early, because Picture can only answer with one that has arrived.
        foreach (var (id, _) in _games) _ = Texture.Of(Engine.Pictures.Get(id)); // on its way from now on
        // Removes the configuration kept from an earlier run before the manager is created, so
        // that it doesn't start from an old list.
        Preferences.Delete("CrossPromoManager.configData");
        // MadeUpGames stands first, ahead of the components that send requests, so its answers
        // should be in place before they ask.
        return new SceneObject("Services")
        {
            Components = { new MadeUpGames(), new HttpRequestCore(), new FirebaseManager(), new CrossPromoManager() },
        };
    }

    private static SceneObject Board()
    {
        ZeltCrossGameEntry[] entries = [.. _games.Select(static _ => Entry())];
        // One image with two holders: it is a component of the page and also the field through
        // which the promo sets the picture.
        var large = new StageImage();
        var page = Ui.Panel(RectLayout.Center(700, 700),
            new SceneObject("Picture") { Rect = RectLayout.Fill(20, 20, 20, 20), Components = { large } });
        var promo = new ZeltCrossInterstatial
        {
            uiGO = page.Hidden(), _image = large, gameName = "Fernhallow", tutorialFinishedPreferenceKey = "TutorialFinished",
        };
        StageImage[] banners = [new(), new(), new()];
        var row = Ui.Row(RectLayout.Row(0, 200, 180, 40, 40), 30, banners.Select(static b =>
            new SceneObject("Banner") { Rect = RectLayout.Center(200, 200), Components = { b } }));
        var games = CrossPromoManager.Instance;
        return Ui.Canvas(Name, 0,
            Ui.Row(RectLayout.Row(1, 420, -30, 40, 40), 40, entries.Select(static e => e.Owner)), row,
            Ui.Row(RectLayout.Row(0, 100, 30, 40, 40), 20,
                Show("Banner", static g => g.ShowBanner(CrossPromoManager.AdDirection.Top)),
                Show("Icon", static g => g.ShowIcon(CrossPromoManager.AdDirection.Pop)),
                Show("Popup", static g => g.ShowPopup(CrossPromoManager.AdDirection.Pop)),
                Show("Rectangle", static g => g.ShowRectangle(CrossPromoManager.AdDirection.Pop)),
                Show("Whole screen", static g => g.ShowFullscreen()),
                Ui.TextButton("Older one", () => promo.Run(promo.TryShowPromo()), null, UiLook.Secondary)), page)
            .With(new ZeltCrossList { items = entries }, new ZeltCrossPromo { banners = banners, gameName = "Fernhallow" }, promo,
                new ZeltCrossActions { _hInsertitial = promo });
    }

    /// <summary>
    /// Looks the manager up at the press and not when the button is made; without one, nothing
    /// happens. Whether something was shown is dropped.
    /// </summary>
    private static SceneObject Show(string name, Func<CrossPromoManager, bool> show) =>
        Ui.TextButton(name, () => _ = CrossPromoManager.Instance is { } games && show(games));

    /// <summary>
    /// Returns the component and not its object, because ZeltCrossList wants the entries; Board
    /// gets the panels back through Owner. Icon, name and button are each attached to an object and
    /// also entered in the fields.
    /// </summary>
    private static ZeltCrossGameEntry Entry()
    {
        var (icon, name, install) = (new ZeltCrossGameIcon(), new ZeltCrossGameName(), new ZeltCrossInstallButton());
        var picture = new SceneObject("Icon") { Rect = RectLayout.Center(240, 240, 0, 74), Components = { new StageImage(), icon } };
        var entry = new ZeltCrossGameEntry { storeIcon = icon, gameName = name, installButton = install };
        return Ui.Panel(RectLayout.Center(360, 440), picture, Ui.Text("", RectLayout.Center(320, 40, 0, -76), 27).With(name),
            Ui.TextButton("Play", null, RectLayout.Center(200, 76, 0, -142)).With(install)).With(entry).Get<ZeltCrossGameEntry>()!;
    }

    /// <summary>
    /// The file name without its ending is the drawing's key: "sister-moonloaf.png" asks for
    /// "sister-moonloaf". While the texture isn't there, the answer is 503 instead of an empty
    /// picture.
    /// </summary>
    private static HttpResponseMessage Picture(HttpRequestMessage request)
    {
        var name = Path.GetFileNameWithoutExtension(request.RequestUri!.AbsolutePath);
        return Texture.Of(Engine.Pictures.Get(name)) is { } picture
            ? new HttpResponseMessage(HttpStatusCode.OK) { Content = new ByteArrayContent(picture.ToPng()) }
            : new HttpResponseMessage(HttpStatusCode.ServiceUnavailable);
    }

    /// <summary>
    /// The property names are the format the newer list is read in, so renaming one changes the
    /// JSON. A game gets one medium for each ImageSize, and they all point to the same file.
    /// </summary>
    private static string Newer() => JsonSerializer.Serialize(new
    {
        data = new
        {
            application = new
            {
                id = "fernhallow",
                crossSale = _games.Select(static g => new
                {
                    id = g.Id, name = g.Name, weight = 1, clickUrl = "https://store.example/" + g.Id,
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
    /// The older format has whole addresses where the newer one joins cdnUrl and filename. The
    /// three pictures of a game are one and the same.
    /// </summary>
    private static string Older() => JsonSerializer.Serialize(new
    {
        games = _games.Select(static g => new ZeltGame
        {
            name = g.Name, cross_promotion = 1, storeIcon = $"{Pictures}{g.Id}.png", crossPromo = $"{Pictures}{g.Id}.png",
            intersitial = $"{Pictures}{g.Id}.png", androidLink = "https://store.example/" + g.Id,
        }),
    });

    /// <summary>They are gone with this scene, for the village asks the same services.</summary>
    private sealed class MadeUpGames : Component
    {
        /// <summary>
        /// What ends each answer, as returned by AnswerMeanwhile; kept so that OnDestroyed can call
        /// them.
        /// </summary>
        private readonly List<Action> _answers = [];

        protected override void OnCreated() => _answers.AddRange([
            ServicePipe.AnswerMeanwhile("sisters", Picture),
            ServicePipe.AnswerMeanwhile("crosspromo", static _ => ServicePipe.Json(Newer())),
            ServicePipe.AnswerMeanwhile("games", static _ => ServicePipe.Json(Older())),
        ]);

        protected override void OnDestroyed() => _answers.ForEach(static end => end());
    }
}
