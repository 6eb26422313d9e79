namespace Fernhallow;

/// <summary>Shows banners for other games: for the first game of the list, and for random ones.</summary>
public sealed class ZeltCrossPromo : Component
{
    public required IReadOnlyList<RenderTextureImage> banners { get; init; }

    /// <summary>Name of this game, which gets no banner.</summary>
    public required string gameName { get; init; }

    public IReadOnlyList<string> gameNames { get; private set; } = [];

    public void ClickBannerPromo(int index)
    {
        if (index < gameNames.Count) ZeltCrossInterstatial.ReportEvent("Banner Promo Click", gameNames[index]);
    }

    protected override void OnStarted() => Listen(
        () => CrossPromotionState.SuccessGamesEvent += Show, () => CrossPromotionState.SuccessGamesEvent -= Show);

    protected override void OnEnabled()
    {
        if (gameName.Length == 0) Log.Error("ZeltCrossPromo: Add a Game Name!");
        Show(CrossPromotionState.games);
    }

    protected override void OnDestroyed()
    {
        foreach (var banner in banners) banner.Texture?.Release();
    }

    /// <summary>Shows a game on each banner. Banners without a game are hidden.</summary>
    private void Show(IReadOnlyList<ZeltGame>? games)
    {
        if (games is not { Count: > 0 }) return;
        var others = games.Where(g => g.name != gameName).ToList();
        var first = others.FirstOrDefault() == games[0] ? others[..1] : [];
        var rest = others[first.Count..];
        rest.Shuffle();
        ZeltGame[] shown = [.. first.Concat(rest).Take(banners.Count)];
        gameNames = [.. shown.Select(static g => g.name)];
        for (var i = 0; i < banners.Count; i++)
        {
            banners[i].Enabled = i < shown.Length;
            if (i < shown.Length) Run(ZeltCrossImage.ShowFromAddress(banners[i], shown[i].crossPromo, CancellationToken));
        }
    }
}
