namespace Fernhallow;

/// <summary>Up to three banners: the first game of the list, and others by chance, never this one.</summary>
public sealed class ZeltCrossPromo : Component
{
    public required IReadOnlyList<RenderTextureImage> banners { get; init; }

    /// <summary>This game's own.</summary>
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

    /// <summary>A banner for which there is no game left stays away.</summary>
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
