/*
 * Exercises the village's windows and story moments for a number of rounds, to show whether memory
 * or components pile up. Run waits for the village to load, then lets OpenWindows and TapMoments
 * take turns in each round. Measure adds a line to Results after the first and last round, so that
 * the two can be compared, and the loop is asked to quit at the end.
 */
namespace Fernhallow.Bench;

/// <summary>
/// Opens each window with all its tabs, and plays three moments. This is repeated several times, and then the memory is measured.
/// </summary>
internal sealed class VillageTour(int rounds) : Component
{
    /// <summary>Seconds after which unused sprites have left the memory. The game keeps them for a minute.</summary>
    private const float EvictionSeconds = 65;

    private static readonly Vector2 _middle = new(640, 500);

    /// <summary>Results as text: one line after the first round, and one after the last.</summary>
    internal List<string> Results { get; } = [];

    protected override void OnStarted() => Run(Run());

    private static void Press(Vector2 at)
    {
        Touches.Touch(0, TouchPhase.Pressed, at);
        Touches.Touch(0, TouchPhase.Released, at);
    }

    private IEnumerator<Wait> Run()
    {
        // Looks twice a second whether the village is ready, and declines the question that may be
        // on the screen meanwhile.
        while (Scenes.Active?.Name != MainGame.Name || !FernhallowGameManager.Instance.FinishedLoading)
        {
            if (InputScript.PositionOf("No, thanks") is { } answer) Press(answer);
            yield return Wait.RealSeconds(0.5f);
        }
        for (var round = 1; round <= rounds; round++)
        {
            yield return Wait.For(OpenWindows());
            yield return Wait.For(TapMoments());
            // With 5 rounds, only rounds 1 and 5 are measured; with a single round, there is just
            // one result.
            if (round != 1 && round != rounds) continue;
            MenuController.Instance.MenuSystem.CloseAll();
            yield return Wait.RealSeconds(EvictionSeconds);
            Results.Add(Measure(round));
        }
        Loop.RequestQuit();
    }

    internal static IEnumerator<Wait> OpenWindows()
    {
        var menu = MenuController.Instance;
        // Iterates over a copy, because the list might change while this method waits between
        // windows.
        foreach (var window in menu.menuWindows.ToArray())
        {
            menu.ShowWindow(window, hideOtherWindows: true);
            yield return Wait.RealSeconds(0.6f);
            foreach (var tab in window.Owner.GetBelow<Button>()
                .Where(static b => b.Owner.Name.Contains("Tab", StringComparison.Ordinal)).ToArray())
            {
                // Checked again just before the click, since an earlier tab may have removed,
                // disabled or hidden this one.
                if (tab is { Destroyed: false, IsInteractable: true, Owner.ActiveInScene: true }) tab.Click();
                yield return Wait.RealSeconds(0.15f);
            }
            menu.MenuSystem.CloseAll();
            yield return Wait.RealSeconds(0.4f);
        }
    }

    private static IEnumerator<Wait> TapMoments()
    {
        FullVillage.ShowMoments();
        yield return Wait.RealSeconds(0.5f);
        foreach (var talk in Scenes.FindAll<SnuvelInteractionController>())
        {
            talk.InitInteraction();
            yield return Wait.RealSeconds(0.5f);
            // The limit ends a talk that never leaves the story state, after 80 taps or about 24
            // seconds.
            for (var taps = 0; taps < 80 && GameStates.Is(GameState.Story); taps++)
            {
                var choice = MenuDialog.ActiveMenuDialog?.Owner.GetBelow<MenuDialogButton>()
                    .FirstOrDefault(static b => b.Owner.ActiveInScene);
                // Answers with the first visible choice, converted to screen coordinates for
                // Press. Without a choice, a tap on the fixed point moves the talk on.
                Press(choice?.Owner.Transform is { } button ? button.ToScreen(button.Bounds.Center) : _middle);
                yield return Wait.RealSeconds(0.3f);
            }
        }
    }

    private static string Measure(int round)
    {
        var heap = GC.GetTotalMemory(forceFullCollection: true) >> 20;
        // Sprites can share a page, so each page counts once: three sprites on one page of 4 MB
        // add 4, not 12. The shift rounds down to whole megabytes.
        var pages = Resources.LoadAll<Sprite>("").Select(static p => p.Page).OfType<AtlasPage>().Distinct().Sum(static p => p.Bytes) >> 20;
        var parts = Scenes.FindAll<Component>(includeInactive: true).Count;
        return $"{heap + pages} MB of heap and sprites, {Environment.WorkingSet >> 20} MB in total, and {parts} components after round {round}";
    }
}
