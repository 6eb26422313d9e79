namespace Fernhallow;

/// <summary>Coins and gems side by side, and the places to which rewards fly.</summary>
internal static class MoneyCounters
{
    /// <summary>Whether a lesson wants the player's attention for itself, so that nobody leaves it for the gem store.</summary>
    internal static Func<bool> IsStoreBlocked { get; set; } = static () => GameStates.Is(GameState.MainTutorial);

    /// <summary>Those over the village.</summary>
    internal static SceneObject Compose() =>
        Compose(ParticleUIKeys.INGAME_COINS_TARGET_SPOT_KEY, ParticleUIKeys.INGAME_GEMS_TARGET_SPOT_KEY,
            RectLayout.At(0, 1, 520, 80, 56, -26));

    /// <param name="coinSpot">The name under which rewards find the counter.</param>
    /// <param name="opensStore">Off in the gem store itself.</param>
    internal static SceneObject Compose(string coinSpot, string gemSpot, RectLayout rect, bool opensStore = true)
    {
        var money = new CurrencyUI { Id = coinSpot };
        Action? more = opensStore ? OpenStore : null;
        var coins = Ui.Counter("icon-coin", "", RectLayout.At(0, 1, 216, 64), more);
        var gems = Ui.Counter("icon-gem", "", RectLayout.At(0, 1, 216, 64, 262), more);
        money.coinsText = coins.Label();
        money.gemsText = gems.Label();
        money.onCoinParticleArrivedFeedback = CreateSpot(coins, coinSpot, "Coin_SFX_UI");
        money.onGemParticleArrivedFeedback = CreateSpot(gems, gemSpot, "Gem_SFX_UI", watched: "Coin_SFX_UI"); // nothing rings by itself
        var counters = Ui.Container("Counters", rect, coins, gems).With(money);
        foreach (var button in counters.GetBelow<Button>(includeInactive: true))
            button.CanExecute = static () => !IsStoreBlocked();
        return counters;
    }

    private static void OpenStore() => MenuController.Instance.ShowWindow(WindowIDs.GEM_STORE_WINDOW_ID, hideOtherWindows: true);

    /// <summary>Makes the icon of a counter a place to fly to, which hops when something lands.</summary>
    private static FeedbackPlayer CreateSpot(SceneObject counter, string id, string sound, string watched = "")
    {
        var icon = counter.Part("Picture");
        var hop = new FeedbackPlayer
        {
            Steps =
            {
                new ScaleStep { Target = icon, To = new Vector2(1.22f), Seconds = 0.16f, ReturnsToStart = true },
                new FeedbackSoundSnuvel { soundName = sound, watchedName = watched },
            },
        };
        icon.Components.Add(new ParticleUISpot { Id = id });
        icon.Components.Add(hop);
        return hop;
    }
}
