/*
 * Hands the games to the entries in order, from the stored list when enabled and from the event
 * when a newer list arrives.
 */
namespace Fernhallow;

/// <summary>Shows as many games as the list has entries.</summary>
public sealed class ZeltCrossList : Component
{
    public required IReadOnlyList<ZeltCrossGameEntry> items { get; init; }

    protected override void OnStarted() => Listen(
        () => CrossPromotionState.SuccessGamesEvent += Show, () => CrossPromotionState.SuccessGamesEvent -= Show);

    protected override void OnEnabled() => Show(CrossPromotionState.games);

    private void Show(IReadOnlyList<ZeltGame>? games)
    {
        // Zip stops at the shorter side, so surplus entries keep their previous game.
        foreach (var (entry, game) in items.Zip(games ?? [])) entry.game = game;
    }
}
