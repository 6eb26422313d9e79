namespace Fernhallow;

/// <summary>Menu with buttons for the windows of the game's features.</summary>
public sealed class MenuUI : MenuWindow
{
    private const int LongestRow = 4;

    /// <summary>
    /// If the menu has more entries than this, it has no button for the credits. The player can still open the credits from the settings.
    /// </summary>
    private const int MaxEntriesWithCredits = 3;

    /// <summary>Height of the strip below the entries, with the button that ends the game.</summary>
    internal const int FooterHeight = 126;

    internal static readonly Vector2 Cell = new(196, 196);

    /// <summary>The cell of each button, with the ID of the window that the button opens.</summary>
    public IReadOnlyList<(SceneObject Cell, string Window)> Entries { get; init; } = [];

    public required GridLayout Grid { get; init; }

    /// <summary>Button that asks whether to end the game. In full screen, the system shows no button that closes the window.</summary>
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
            // An entry is hidden if the village lacks its window.
            cell.Active = MenuController.Instance.menuWindows.Exists(w => w.ID == window);
        }
        LeaveButton.Clicked += () => Open(WindowIDs.QUIT_GAME_WINDOW_ID);
        var shown = Entries.Count(static e => e.Cell.Active);
        if (shown > MaxEntriesWithCredits && Entries.FirstOrDefault(static e => e.Window == WindowIDs.CREDITS_WINDOW_ID) is
            { Cell.Active: true } credits)
        {
            credits.Cell.Active = false;
            shown--;
        }
        Arrange(shown);
    }

    /// <summary>Puts the entries into one row, or into two of the same length, and fits the size of the window to them.</summary>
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
        // When one of these windows is closed, the menu opens again. All other windows lead back to the village.
        if (window is WindowIDs.SAFECODES_WINDOW_ID or WindowIDs.SETTINGS_WINDOW_ID) MenuController.Instance.AddWindowAtQueueStart(ID);
    }
}
