namespace Fernhallow.Presentation;

/// <summary>The menu from which the windows of the game's features open.</summary>
public sealed class MenuUI : MenuWindow
{
    /// <summary>Its buttons, each with the window that it opens.</summary>
    public IReadOnlyList<(Button Button, string Window)> Entries { get; init; } = [];

    public void OnConstellationsButton() => Open(WindowIDs.CONSTELLATIONS_WINDOW_ID);

    public void OnClickConstellationQuizButton() => Open(WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID);

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        base.Show(animationTime, animationType, showDelay, OnComplete);
        foreach (var (button, window) in Entries)
        {
            if (window == WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID) button.Interactable = FeatureTutorials.IsClothingTutorialFinished;
        }
    }

    protected override void OnStarted()
    {
        foreach (var (button, window) in Entries)
        {
            button.Clicked += () => Open(window);
            // A feature that isn't there yet has no way in.
            button.Owner.Active = MenuController.Instance.menuWindows.Exists(w => w.ID == window);
        }
    }

    private void Open(string window)
    {
        MenuController.Instance.ShowWindow(window, hideOtherWindows: true);
        // From these two one comes back here.
        if (window is WindowIDs.SETTINGS_WINDOW_ID or WindowIDs.SAFECODES_WINDOW_ID) MenuController.Instance.AddWindowAtQueueStart(ID);
    }
}
