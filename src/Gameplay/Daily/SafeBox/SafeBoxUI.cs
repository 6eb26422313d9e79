/*
 * Lets the player empty the jar, either for its plain content or for twice as much after a video
 * ad. Compose builds the window and connects its two buttons, and Show fills in the neighbour and
 * the amount each time the window opens. Both buttons end in GiveCoinsReward, which empties the
 * jar, pays the coins and hides the window. SafeBoxManager.HasClaimedCoins is the flag that keeps
 * one filling from being paid twice, so each path checks it before paying.
 */
namespace Fernhallow;

/// <summary>Window that shows the jar with its coins, and a neighbour who talks about it.</summary>
public sealed class SafeBoxUI : MenuWindow
{
    public required Label _AmountText { get; init; }
    public required SceneObject Jar { get; init; }
    public required DialogFigure Neighbour { get; init; }

    internal static SceneObject Compose()
    {
        // width 0, because the row makes the label as wide as its number
        var amount = Ui.Text("", RectLayout.Center(0, 90), 60, FontWeight.ExtraBold);
        var jar = Ui.Image("daily-jar", RectLayout.Center(280, 380, -150, 40)).Named("Jar");
        var neighbour = DialogTemplates.Portrait(RectLayout.Center(340, 340, -370, 10), looksLeft: false, isWhole: true);
        var twice = Ui.PriceButton("icon-video", Ui.Key("Gifts_Double"), null, RectLayout.Center(300, 92), ButtonStyle.Secondary);
        var thanks = Ui.TextButton(Ui.Key("SafeBox_Thanks"), null, RectLayout.Center(300, 92));
        var window = new SafeBoxUI { _AmountText = amount.Label(), Jar = jar, Neighbour = neighbour.Get<DialogFigure>()! };
        // The buttons are created with null as their handler and connected here, because the
        // window needs the finished label and figures before it can exist.
        twice.Button().Clicked += window.OnClickDuplicate;
        thanks.Button().Clicked += window.OnClickClaim;
        return Ui.WindowCanvas(window, WindowIDs.SAFEBOX_WINDOW_ID, Ui.Window(Ui.Key("SafeBox_Title"), 1040, 620, Ui.GoBack,
            neighbour, jar,
            Ui.Text(Ui.Key("SafeBox_Text"), RectLayout.Center(440, 170, 230, 140), 30),
            Ui.Row(RectLayout.Center(440, 90, 230, 10), 16, Ui.Image("icon-coin", RectLayout.Center(76, 76)), amount),
            Ui.Row(RectLayout.Row(0, 100, 34, 60, 60), 36, twice, thanks)));
    }

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        Neighbour.Show(NarrativeAssets.GetCharacter("Scout"));
        // The label is filled once per opening, while the payment reads CoinsToGive again at the
        // moment of the click or at the end of the ad.
        _AmountText.Text = Numbers.Format(SafeBoxManager.Instance!.CoinsToGive);
        base.Show(animationTime, animationType, showDelay, OnComplete);
    }

    public void OnClickClaim()
    {
        if (!SafeBoxManager.Instance!.HasClaimedCoins) GiveCoinsReward(SafeBoxManager.Instance.CoinsToGive);
    }

    public void OnClickDuplicate()
    {
        // Avoids showing an ad for a jar that is already claimed. An ad that isn't completed pays
        // nothing and leaves the jar as it was.
        if (SafeBoxManager.Instance!.HasClaimedCoins) return;
        Zelt.Ads?.ShowVideoAd((_, isCompleted) =>
        {
            // The player may have taken the coins during the ad.
            if (isCompleted && SafeBoxManager.Instance is { HasClaimedCoins: false } jar) GiveCoinsReward(jar.CoinsToGive * 2);
        }, PlacementKeys.DuplicateSafeBoxRewardAD);
    }

    /// <summary>
    /// Takes the amount as a parameter because OnClaimCoins sets CoinsToGive to 0. Callers must
    /// read the count before this call. With 120 coins in the jar, the ad path passes 240.
    /// </summary>
    private void GiveCoinsReward(int coins)
    {
        SafeBoxManager.Instance!.OnClaimCoins();
        // The pieces are capped at 10: 4 coins fly as 4 pieces, 240 coins as 10.
        Rewards.Give(Reward.Coins(coins) with { Pieces = Math.Min(coins, 10) }, from: Jar);
        // The window may have been closed while the ad was running, so it is hidden only if it is
        // still showing.
        if (MenuController.Instance.IsWindowShowing(ID)) MenuController.Instance.HideWindow(this);
    }
}
