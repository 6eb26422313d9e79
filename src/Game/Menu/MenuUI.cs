namespace Fernhallow;

/// <summary>The menu from which the windows of the game's features open.</summary>
public sealed class MenuUI : MenuWindow
{
    private const int LongestRow = 4;

    /// <summary>The credits lie in the settings, too; here they only keep an almost empty menu company.</summary>
    private const int EntriesBesideCredits = 3;

    /// <summary>What the way out of the game takes below the entries.</summary>
    internal const int FooterHeight = 126;

    internal static readonly Vector2 Cell = new(196, 196);

    /// <summary>Each button in its cell, with the window that it opens.</summary>
    public IReadOnlyList<(SceneObject Cell, string Window)> Entries { get; init; } = [];

    public required GridLayout Grid { get; init; }

    /// <summary>Full screen has no cross of its own.</summary>
    public required Button LeaveButton { get; init; }

    public void OnConstellationsButton() => Open(WindowIDs.CONSTELLATIONS_WINDOW_ID);

    public void OnClickConstellationQuizButton() => Open(WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID);

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        base.Show(animationTime, animationType, showDelay, OnComplete);
        foreach (var (cell, window) in Entries)
        {
            if (window != WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID) continue;
            cell.Button().Interactable = FeatureTutorials.IsWardrobeOpen;
            cell.Part("Lock").Active = !FeatureTutorials.IsWardrobeOpen;
            cell.Part("Hand").Active = FeatureTutorials.IsWardrobeShown;
        }
    }

    protected override void OnStarted()
    {
        foreach (var (cell, window) in Entries)
        {
            cell.Button().Clicked += () => Open(window);
            // A feature that isn't there yet has no way in.
            cell.Active = MenuController.Instance.menuWindows.Exists(w => w.ID == window);
        }
        LeaveButton.Clicked += () => Open(WindowIDs.QUIT_GAME_WINDOW_ID);
        var shown = Entries.Count(static e => e.Cell.Active);
        if (shown > EntriesBesideCredits && Entries.FirstOrDefault(static e => e.Window == WindowIDs.CREDITS_WINDOW_ID) is
            { Cell.Active: true } credits)
        {
            credits.Cell.Active = false;
            shown--;
        }
        Arrange(shown);
    }

    /// <summary>One row, or two of the same length, in a window that is as large as they need.</summary>
    private void Arrange(int count)
    {
        var columns = Math.Max(1, count <= LongestRow ? count : (count + 1) / 2);
        Grid.Columns = columns;
        var size = new Vector2(Math.Max(3, columns), (count + columns - 1) / columns) * Cell + new Vector2(120, 110 + FooterHeight);
        Owner.Part("Window/Panel").Rect = RectLayout.Center(size.X, size.Y, 0, -22);
    }

    private void Open(string window)
    {
        MenuController.Instance.ShowWindow(window, hideOtherWindows: true);
        // Whoever leaves one of these comes back here. The others lead out into the village.
        if (window is WindowIDs.SAFECODES_WINDOW_ID or WindowIDs.SETTINGS_WINDOW_ID) MenuController.Instance.AddWindowAtQueueStart(ID);
    }
}
