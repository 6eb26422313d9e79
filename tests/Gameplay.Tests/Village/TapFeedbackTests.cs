namespace Fernhallow.Tests;

/// <summary>Taps points all over the screen. Each tap must cause a sound, particles, a window or a dialogue.</summary>
public sealed class TapFeedbackTests : IDisposable
{
    private const int Step = 90;

    private readonly HeadlessGame _game = new("2026-05-01 13:05", width: 1280, height: 720);

    public TapFeedbackTests()
    {
        GameSetup.Register();
        OverlapTestVillage.SaveWithoutPopups();
        new OverlapTestVillage().Save();
        _game.Restart();
        _game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
        _game.Run(5);
    }

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(null)]
    [InlineData(WindowIDs.SETTINGS_WINDOW_ID)]
    [InlineData(WindowIDs.BUILDING_STORE_WINDOW_ID)]
    public void Every_tap_has_a_visible_or_audible_effect(string? window)
    {
        var silent = new List<Vector2>();
        for (var y = Step / 2; y < Screen.Height; y += Step)
        {
            for (var x = Step / 2; x < Screen.Width; x += Step)
            {
                Return(window);
                if (!IsAnswered(new Vector2(x, y))) silent.Add(new Vector2(x, y));
            }
        }
        Assert.True(silent.Count == 0, "Nothing answers at " + string.Join(" ", silent));
    }

    /// <summary>Closes everything that the last tap has opened, and opens the tested window again.</summary>
    private void Return(string? window)
    {
        for (var tries = 0; tries < 60 && (GameStates.Current != GameState.Free || MenuController.Instance.IsShowingAnyWindow()); tries++)
        {
            if (window != null && MenuController.Instance.MenuSystem.CurrentWindow?.ID == window) break;
            if (!GameStates.Is(GameState.Story) || !FirstPlayer.Act(_game)) _game.Press(Key.Escape);
            _game.Run(0.4f);
        }
        if (window != null && !MenuController.Instance.IsWindowShowing(window))
            MenuController.Instance.ShowWindow(window, hideOtherWindows: true);
        _game.Run(0.6f); // controls ignore taps in the first moment
    }

    private bool IsAnswered(Vector2 at)
    {
        // Effects are compared by object, as one effect may end in the same frame in which another one begins.
        var (emitters, window) = (Scenes.FindAll<ParticleEmitter>().ToHashSet(), MenuController.Instance.MenuSystem.CurrentWindow);
        var sounds = Sounds.Playing.Select(static s => (s, s.Clip)).ToHashSet();
        var modes = GameStates.Current;
        _game.Tap(at);
        return Scenes.FindAll<ParticleEmitter>().Any(e => !emitters.Contains(e)) || Sounds.Playing.Any(s => !sounds.Contains((s, s.Clip)))
            || MenuController.Instance.MenuSystem.CurrentWindow != window
            || GameStates.Is(GameState.Story) || (GameStates.Current & ~modes) != 0; // a dialogue or a question has opened
    }
}
