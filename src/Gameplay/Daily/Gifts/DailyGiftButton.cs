namespace Fernhallow;

/// <summary>
/// Button over the village that opens the window with the daily gift. It is visible while today's gift has not been taken.
/// </summary>
public sealed class DailyGiftButton : Component
{
    public required SceneObject Button { get; init; }

    internal static SceneObject Compose(InGameUIController hud)
    {
        var button = Ui.RoundButton("icon-gift", Ui.Key("Gifts_Hud"), static () =>
            MenuController.Instance.ShowWindow(WindowIDs.DAILY_REWARD_WINDOW_ID, hideOtherWindows: true), RectLayout.Center(0, 0), 0.8f);
        return Ui.Container("Gifts", RectLayout.At(0, 0, 110, 116, 30, 364), button.Hidden()).With(new DailyGiftButton { Button = button });
    }

    protected override void OnCreated()
    {
        Listen(() => SnuvelDailyRewardManager.OnInitialized += Begin, () => SnuvelDailyRewardManager.OnInitialized -= Begin);
        Listen(() => SnuvelDailyRewardManager.OnDailyRewardUpdate += Show, () => SnuvelDailyRewardManager.OnDailyRewardUpdate -= Show);
    }

    /// <summary>Updates the button. During the main tutorial it is hidden, so it is updated again when the tutorial has ended.</summary>
    private void Begin()
    {
        Show();
        if (!Button.Active) FernhallowTutorialController.Instance.Finished.Subscribe(this, Show);
    }

    private void Show() => Button.Active =
        !GameStates.Is(GameState.MainTutorial) && !SnuvelDailyRewardManager.Instance.HasClaimedDailyReward;
}
