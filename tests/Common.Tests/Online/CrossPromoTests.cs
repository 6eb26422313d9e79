using System.Text.Json;

namespace Fernhallow.Tests;

public sealed class CrossPromoTests : IDisposable
{
    private const string Known = "CrossPromoManager.configData";

    private readonly HeadlessGame _game = new();
    private readonly CrossPromoManager _others = new();
    private readonly List<string> _asked = [];

    public CrossPromoTests() => GameSetup.Register();

    private static string Folder => Path.Combine(App.PersistentFolder, "crosspromo");

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_game_is_shown_with_its_picture_and_the_next_one_not_too_soon()
    {
        Directory.CreateDirectory(Path.Combine(Folder, "forgotten"));
        File.WriteAllText(Path.Combine(Folder, "forgotten", "old.png"), "old");
        using var server = Serve("boat", "boat.png", Reply: static () => new StandInServer.Reply("", Bytes: Square()));
        var file = Path.Combine(Folder, "boat", "boat.png");
        StandInServer.Await(_game, () => File.Exists(file));
        _game.Run(0.2f);
        Assert.False(Directory.Exists(Path.Combine(Folder, "forgotten")));

        Assert.True(_others.ShowPopup(CrossPromoManager.AdDirection.Pop));
        _game.Run(1);
        var card = Scenes.Find<CrossPromoItem>()!;
        Assert.Equal((true, 8, "Boat"), (card.Owner.ActiveInScene, card.promoImage.Texture!.Width, card.Name!.Text));
        StandInServer.Await(_game, () => _asked.Contains("GET /seen"));
        Assert.Contains("GET /seen", _asked);
        card.HideItem();
        _game.Run(1);
        Assert.False(card.Owner.Active);
        Assert.False(_others.ShowPopup(CrossPromoManager.AdDirection.Pop)); // within two minutes
        _game.Clock.Advance(TimeSpan.FromMinutes(2));
        Assert.True(_others.ShowPopup(CrossPromoManager.AdDirection.Pop));
        card.HideItem();
        _game.Run(0.1f);
        _game.Clock.Advance(TimeSpan.FromMinutes(2));
        Assert.True(_others.ShowPopup(CrossPromoManager.AdDirection.None));
        _game.Run(1);
        Assert.True(card.Owner.ActiveInScene); // it was called back on its way out
        Assert.False(_others.ShowBanner(CrossPromoManager.AdDirection.None)); // there is no picture of that size
    }

    [Theory]
    [InlineData("boat", "../../preferences", 200)]
    [InlineData("..", "boat.png", 200)]
    [InlineData("boat", "boat.png", 404)]
    [InlineData("boat", "boat.png", 0)]
    [InlineData("boat", "boat.png", 1)]
    public void Neither_a_strange_name_nor_a_strange_picture_gets_onto_the_disk(string id, string name, int status)
    {
        using var server = Serve(id, name, () => status switch
        {
            0 => new StandInServer.Reply("<html>"),
            1 => new StandInServer.Reply("", Bytes: Square()[..50]), // it breaks off
            _ => new StandInServer.Reply("", status, Bytes: Square()),
        });
        StandInServer.AwaitAtMost(_game, 2, () => _asked.Exists(static a => a.StartsWith("GET /media", StringComparison.Ordinal)));
        _game.Run(0.5f);
        StandInServer.AwaitAtMost(_game, 0.3f);
        Assert.False(_others.ShowPopup(CrossPromoManager.AdDirection.None));
        Assert.False(Directory.Exists(Folder) && Directory.EnumerateFiles(Folder, "*", SearchOption.AllDirectories).Any());
    }

    [Theory]
    [InlineData("{\"errors\":[\"try later\"]}", 200, 1)]
    [InlineData("{\"data\":{\"application\":{}}}", 200, 0.5f)]
    [InlineData("closed", 500, 1)]
    [InlineData("", 200, 0)]
    [InlineData("huge", 200, 1)]
    public void A_bad_answer_takes_no_good_ones_place(string body, int status, float part)
    {
        Preferences.Set(Known, "good");
        using var server = new StandInServer(_ => new StandInServer.Reply(body == "huge" ? new string(' ', 6 << 20) : body, status, part));
        Begin(server);
        StandInServer.AwaitAtMost(_game, 0.5f);
        Assert.Equal("good", Preferences.GetText(Known));
    }

    private static byte[] Square()
    {
        using var picture = new SkiaSharp.SKBitmap(8, 8);
        using var data = picture.Encode(SkiaSharp.SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    private StandInServer Serve(string id, string name, Func<StandInServer.Reply> Reply)
    {
        StandInServer? server = null;
        server = new StandInServer(question =>
        {
            lock (_asked) _asked.Add($"{question.Method} {question.Path}");
            if (question.Path.StartsWith("/media", StringComparison.Ordinal)) return Reply();
            if (question.Path != "/graphql") return new StandInServer.Reply("");
            Assert.Contains("googleId", question.Body);
            object[] media = [new { filename = name, imageSize = "INLINE_RECTANGLE_600x500", enabled = true }];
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
        Begin(server);
        return server;
    }

    private void Begin(StandInServer server)
    {
        File.WriteAllText(
            Path.Combine(App.PersistentFolder, "services.json"), JsonSerializer.Serialize(new { crosspromo = server.Address }));
        _game.Spawn(new SceneObject("services") { Components = { new HttpRequestCore(), _others } });
        _game.Step();
    }
}
