namespace Fernhallow;

/// <summary>Composes the counters for coins and gems, on which flying rewards land.</summary>
internal static class MoneyCounters
{
    /// <summary>Returns whether a tutorial forbids opening the gem store with a tap on a counter.</summary>
    internal static Func<bool> IsStoreBlocked { get; set; } = static () => GameStates.Is(GameState.MainTutorial);

    /// <summary>Composes the counters above the village.</summary>
    internal static SceneObject Compose() =>
        Compose(ParticleUIKeys.INGAME_COINS_TARGET_SPOT_KEY, ParticleUIKeys.INGAME_GEMS_TARGET_SPOT_KEY,
            RectLayout.At(0, 1, 520, 80, 56, -26));

    /// <param name="coinSpot">Id of the <see cref="ParticleUISpot"/> on which coins land.</param>
    /// <param name="opensStore">Whether a tap opens the gem store. False in the gem store itself.</param>
    internal static SceneObject Compose(string coinSpot, string gemSpot, RectLayout rect, bool opensStore = true)
    {
        var money = new CurrencyUI { Id = coinSpot };
        Action? more = opensStore ? OpenStore : null;
        var coins = Ui.Counter("icon-coin", "", RectLayout.At(0, 1, 216, 64), more);
        var gems = Ui.Counter("icon-gem", "", RectLayout.At(0, 1, 216, 64, 262), more);
        money.coinsText = coins.Label();
        money.gemsText = gems.Label();
        money.onCoinParticleArrivedFeedback = CreateSpot(coins, coinSpot, "Coin_SFX_UI");
        // While the player is idle, gems land with the sound of coins instead of their own ringing sound.
        money.onGemParticleArrivedFeedback = CreateSpot(gems, gemSpot, "Gem_SFX_UI", watched: "Coin_SFX_UI");
        var counters = Ui.Container("Counters", rect, coins, gems).With(money);
        foreach (var button in counters.GetBelow<Button>(includeInactive: true))
            button.CanExecute = static () => !IsStoreBlocked();
        return counters;
    }

    private static void OpenStore() => MenuController.Instance.ShowWindow(WindowIDs.GEM_STORE_WINDOW_ID, hideOtherWindows: true);

    /// <summary>
    /// Makes the icon of a counter a <see cref="ParticleUISpot"/>. The returned feedback makes the icon jump when a reward lands.
    /// </summary>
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
