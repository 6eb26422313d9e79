namespace Fernhallow;

/// <summary>
/// Starts the game anew when the player returns after some hours. The window may have been minimised or untouched, or the computer
/// suspended. So a game that is never closed gives the same as one that is opened each evening: presents, greetings, tips and new scenes
/// belong to a start.
/// </summary>
public sealed class NewSessionOnReturn : Component
{
    /// <summary>A shorter absence changes nothing, unless the player has played on another computer meanwhile.</summary>
    internal const int MinHours = 2;

    /// <summary>Seconds without input, after which the game may start anew although the player has done something since the
    /// return.</summary>
    private const float IdleSeconds = 2;

    private Routine? _waiting;

    /// <summary>Whether the player has begun something that a restart would lose.</summary>
    private static bool HasUnsavedWork =>
        GameStates.Is(GameState.Placing | GameState.Story | GameState.Photo)
        || MenuController.Instance.menuWindows.Exists(static w => w.HoldsUnsavedWork && MenuController.Instance.IsWindowShowing(w.ID))
        || Scenes.Find<BackKeyHandler>() != null; // a question or an advertisement

    protected override void OnStarted() =>
        Listen(() => PlayerPresence.Returned += OnReturned, () => PlayerPresence.Returned -= OnReturned);

    private void OnReturned(TimeSpan absence)
    {
        // A start would begin the main tutorial again.
        if (GameStates.Is(GameState.MainTutorial)) return;
        // Without a restart, the village here and the one on the other computer would go separate ways, and only one could open later.
        // Unfinished work would belong to the one that doesn't open, so the restart doesn't wait for it.
        var isContinuedElsewhere = Preferences.IsContinuedElsewhere;
        if (absence.TotalHours < MinHours && !isContinuedElsewhere) return;
        if (isContinuedElsewhere || !HasUnsavedWork) Loop.StartNewSession();
        else if (_waiting is not { Running: true }) _waiting = Run(StartWhenDone());
    }

    private static IEnumerator<Wait> StartWhenDone()
    {
        // A tutorial may last for hours, and continues after the start.
        yield return Wait.Until(static () =>
            GameStates.CanInterruptFor(null, GameState.AnyTutorial) && GameStates.NoInputFor(IdleSeconds));
        Loop.StartNewSession();
    }
}
