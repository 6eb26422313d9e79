using System.Text.Json;

namespace Fernhallow.Tests;

public sealed class CrossPromoTests : IDisposable
{
    private const string SavedConfigKey = "CrossPromoManager.configData";

    private readonly HeadlessGame _game = new();
    private readonly CrossPromoManager _manager = new();
    private readonly List<string> _requests = [];

    /// <summary>
    /// Field initializers run before this body, so the headless game exists by the time Register is
    /// called.
    /// </summary>
    public CrossPromoTests() => GameSetup.Register();

    private static string Folder => Path.Combine(App.PersistentFolder, "crosspromo");

    public void Dispose() => _game.Dispose();

    [Fact]
    public void An_advertisement_shows_the_image_of_its_game_and_appears_at_most_every_two_minutes()
    {
        // The configuration from Serve names only "boat", so this leftover folder has to be gone
        // soon after the new image has arrived.
        Directory.CreateDirectory(Path.Combine(Folder, "forgotten"));
        File.WriteAllText(Path.Combine(Folder, "forgotten", "old.png"), "old");
        using var server = Serve("boat", "boat.png", Reply: static () => new StandInServer.Reply("", Bytes: CreatePng()));
        var file = Path.Combine(Folder, "boat", "boat.png");
        StandInServer.Await(_game, () => File.Exists(file));
        _game.Run(0.2f);
        Assert.False(Directory.Exists(Path.Combine(Folder, "forgotten")));

        Assert.True(_manager.ShowPopup(CrossPromoManager.AdDirection.Pop));
        _game.Run(1);
        var card = Scenes.Find<CrossPromoItem>()!;
        // The width of 8 shows that the picture from CreatePng is on the card, and "Boat" that the
        // name comes from the configuration.
        Assert.Equal((true, 8, "Boat"), (card.Owner.ActiveInScene, card.promoImage.Texture!.Width, card.Name!.Text));
        StandInServer.Await(_game, () => _requests.Contains("GET /seen"));
        Assert.Contains("GET /seen", _requests);
        card.HideItem();
        _game.Run(1);
        Assert.False(card.Owner.Active);
        Assert.False(_manager.ShowPopup(CrossPromoManager.AdDirection.Pop)); // the minimum pause is two minutes
        // The configuration sets spacingLength to 120 seconds, so a jump of exactly two minutes
        // has to be enough.
        _game.Clock.Advance(TimeSpan.FromMinutes(2));
        Assert.True(_manager.ShowPopup(CrossPromoManager.AdDirection.Pop));
        card.HideItem();
        // A tenth of a second leaves the closing animation unfinished, whereas the full second
        // further up was enough to deactivate the card.
        _game.Run(0.1f);
        _game.Clock.Advance(TimeSpan.FromMinutes(2));
        Assert.True(_manager.ShowPopup(CrossPromoManager.AdDirection.None));
        _game.Run(1);
        Assert.True(card.Owner.ActiveInScene); // the card is opened again during its closing animation, and has to stay open
        Assert.False(_manager.ShowBanner(CrossPromoManager.AdDirection.None)); // fails, because the server has no image of this size
    }

    [Theory]
    [InlineData("boat", "../../preferences", 200)]
    [InlineData("..", "boat.png", 200)]
    [InlineData("boat", "boat.png", 404)]
    [InlineData("boat", "boat.png", 0)]
    [InlineData("boat", "boat.png", 1)]
    public void Files_with_unsafe_names_or_invalid_images_are_not_saved(string id, string name, int status)
    {
        // Here 0 and 1 are not HTTP codes but select a broken body; other values are sent as the
        // status, with a whole picture. The name "../../preferences" would lead from
        // crosspromo/boat to a file beside the crosspromo folder.
        using var server = Serve(id, name, () => status switch
        {
            0 => new StandInServer.Reply("<html>"),
            1 => new StandInServer.Reply("", Bytes: CreatePng()[..50]), // a PNG file that ends too early
            _ => new StandInServer.Reply("", status, Bytes: CreatePng()),
        });
        // A request for an unsafe name may never be sent, so this wait has a limit, and reaching
        // the limit is no failure.
        StandInServer.AwaitAtMost(_game, 2, () => _requests.Exists(static a => a.StartsWith("GET /media", StringComparison.Ordinal)));
        _game.Run(0.5f);
        StandInServer.AwaitAtMost(_game, 0.3f);
        Assert.False(_manager.ShowPopup(CrossPromoManager.AdDirection.None));
        // Enumerating a missing folder would throw, so its existence is checked first; a missing
        // folder passes just like an empty one.
        Assert.False(Directory.Exists(Folder) && Directory.EnumerateFiles(Folder, "*", SearchOption.AllDirectories).Any());
    }

    [Theory]
    [InlineData("{\"errors\":[\"try later\"]}", 200, 1)]
    [InlineData("{\"data\":{\"application\":{}}}", 200, 0.5f)]
    [InlineData("closed", 500, 1)]
    [InlineData("", 200, 0)]
    [InlineData("huge", 200, 1)]
    public void An_invalid_answer_does_not_replace_the_saved_configuration(string body, int status, float part)
    {
        // This marker has to be stored before the manager starts, and no answer below contains it,
        // so any overwriting shows.
        Preferences.Set(SavedConfigKey, "good");
        using var server = new StandInServer(_ => new StandInServer.Reply(body == "huge" ? new string(' ', 6 << 20) : body, status, part));
        StartManager(server);
        StandInServer.AwaitAtMost(_game, 0.5f);
        Assert.Equal("good", Preferences.GetText(SavedConfigKey));
    }

    private static byte[] CreatePng()
    {
        using var picture = new SkiaSharp.SKBitmap(8, 8);
        using var data = picture.Encode(SkiaSharp.SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    private StandInServer Serve(string id, string name, Func<StandInServer.Reply> Reply)
    {
        // The lambda needs the address of its own server, so the variable is declared first. It is
        // assigned before StartManager gives the game a reason to send requests.
        StandInServer? server = null;
        server = new StandInServer(request =>
        {
            lock (_requests) _requests.Add($"{request.Method} {request.Path}");
            if (request.Path.StartsWith("/media", StringComparison.Ordinal)) return Reply();
            if (request.Path != "/graphql") return new StandInServer.Reply("");
            Assert.Contains("googleId", request.Body);
            object[] media = [new { filename = name, imageSize = "INLINE_RECTANGLE_600x500", enabled = true }];
            // The null entry and the one without id and media must not keep "Boat" from being
            // chosen. The weight int.MaxValue added to the 5 before it would exceed a 32-bit
            // integer.
            return new StandInServer.Reply(JsonSerializer.Serialize(new
            {
                data = new
                {
                    application = new
                    {
                        id = "me",
                        spacingLength = 120,
                        crossSale = new object?[]
                        {
                            null, new { id = default(string), media = default(object), weight = 5 },
                            new
                            {
                                id, name = "Boat", media, weight = int.MaxValue, clickUrl = default(string),
                                impressionUrl = server!.Address + "/seen",
                            },
                        },
                    },
                    cdnUrl = server.Address + "/media/",
                },
            }));
        });
        StartManager(server);
        return server;
    }

    private void StartManager(StandInServer server)
    {
        File.WriteAllText(
            Path.Combine(App.PersistentFolder, "services.json"), JsonSerializer.Serialize(new { crosspromo = server.Address }));
        _game.Spawn(new SceneObject("services") { Components = { new HttpRequestCore(), _manager } });
        _game.Step();
    }
}
