namespace Fernhallow.Tests;

/// <summary>A complete example of a new feature: a window with a row for each visit, and the button that opens it.</summary>
internal sealed class Guestbook : MenuWindow
{
    internal const string Id = "Guestbook of the tests";
    internal const string VisitsId = "0b0a6f2c-5f0e-4c53-9c6f-4f1f4f3c2a11";

    private const string RowPool = "GuestbookRow";

    private readonly SavedRecord<Visits> _saved = new(VisitsId, static () => new());

    public required SceneObject Rows { get; init; }

    /// <summary>Registers everything that the game needs to know. The set-up of a subsystem does this for a real feature.</summary>
    internal static void Register()
    {
        MainPools.Add(RowPool, static () => Ui.Text("", RectLayout.Center(300, 40)));
        MainGame.Windows.Add(Compose);
        MainGame.Hud.Add(ComposeButton);
    }

    internal static void Unregister()
    {
        MainPools.Remove(RowPool);
        MainGame.Windows.Remove(Compose);
        MainGame.Hud.Remove(ComposeButton);
    }

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        base.Show(animationTime, animationType, showDelay, OnComplete);
        _saved.Change(static visits => visits.count++);
        var pool = PoolManager.Instance.GetPrefabPool(RowPool);
        pool.DespawnAll();
        for (var i = 1; i <= _saved.Value.count; i++)
        {
            var row = pool.Spawn();
            row.SetParent(Rows, keepWorld: false);
            row.Label().Text = $"Visit {i}";
        }
    }

    private static SceneObject Compose()
    {
        var rows = Ui.Column(RectLayout.Fill(60, 80, 60, 60), 10);
        return Ui.WindowCanvas(new Guestbook { Rows = rows }, Id, Ui.Window("Guest book", 600, 500, Ui.GoBack, rows));
    }

    private static SceneObject ComposeButton(InGameUIController hud) =>
        Ui.RoundButton("icon-credits", "Guests", static () => MenuController.Instance.ShowWindow(Id, hideOtherWindows: true),
            RectLayout.At(0, 0, 0, 0, 34, 39))
            .Named(Id);

    private sealed class Visits
    {
        public int count;
    }
}
