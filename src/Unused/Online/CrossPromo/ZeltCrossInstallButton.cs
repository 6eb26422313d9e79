namespace Fernhallow;

/// <summary>Button that opens the page of a game.</summary>
public sealed class ZeltCrossInstallButton : Component
{
    public Button button { get => field ??= Require<Button>(); init; } = null!;
    public ZeltGame? game { get; set; }

    public void Refresh()
    {
        if (game == null) return;
        // Refresh can run repeatedly, and without this each run would add another handler and open
        // the page once more.
        button.ClearListeners();
        button.Clicked += InstallGame;
    }

    public void InstallGame()
    {
        if (game?.androidLink is { } link && link.StartsWith("https://", StringComparison.Ordinal)) App.OpenAddress(link);
    }

    protected override void OnStarted() => Refresh();
}
