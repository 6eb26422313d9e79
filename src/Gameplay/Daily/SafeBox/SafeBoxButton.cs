/*
 * Shows the number of coins in the jar on a round button and opens the jar's window when it is
 * clicked. Compose builds the button hidden and puts this component on the container around it, so
 * Show and Hide switch just the button. After that, the events of SafeBoxManager drive it: a
 * collected count updates or hides the button, and a claim hides it.
 */
namespace Fernhallow;

/// <summary>Button over the village that opens the jar with coins. It is visible while there are coins in the jar.</summary>
public sealed class SafeBoxButton : Component
{
    public required SceneObject _SafeBoxButton { get; init; }
    public required Label _AmountText { get; init; }

    internal static SceneObject Compose(InGameUIController hud)
    {
        var button = Ui.RoundButton("icon-safe", " ", null, RectLayout.Center(0, 0), 0.8f);
        var jar = new SafeBoxButton { _SafeBoxButton = button, _AmountText = button.Part("Caption").Label() };
        button.Button().Clicked += jar.OnClick;
        return Ui.Container("Savings", RectLayout.At(0, 0, 110, 116, 30, 204), button.Hidden()).With(jar);
    }

    public void OnClick() => MenuController.Instance.ShowWindow(WindowIDs.SAFEBOX_WINDOW_ID, hideOtherWindows: true);

    protected override void OnCreated()
    {
        Listen(() => SafeBoxManager.OnCoinsCollected += Show, () => SafeBoxManager.OnCoinsCollected -= Show);
        Listen(() => SafeBoxManager.OnCoinsClaimed += Hide, () => SafeBoxManager.OnCoinsClaimed -= Hide);
    }

    private void Show(int coins)
    {
        // The event carries the whole content of the jar, not the coins just added, so the text is
        // replaced. A count of 0 hides the button.
        _SafeBoxButton.Active = coins > 0;
        _AmountText.Text = Numbers.Format(coins);
    }

    private void Hide() => _SafeBoxButton.Active = false;
}
