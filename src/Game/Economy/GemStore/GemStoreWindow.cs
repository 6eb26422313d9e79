/*
 * Builds the gem store with three offers of gems for coins and two of free coins or gems for
 * watching films. Exchange ties each card to the window's OnClickConvertGemsToCoins, while
 * FreeCoins and FreeGems each put a component of their own on a button made by Offer. Offer hands
 * back the parts such a component works with, so both share one layout.
 */
namespace Fernhallow.Economy;

/// <summary>Gems against coins, and what there is for watching a film.</summary>
internal static class GemStoreWindow
{
    internal static SceneObject Compose()
    {
        var window = new GemStoreUI();
        // Larger offers give more for each gem: 100, 110 and 125 coins.
        var offers = Ui.Inset(RectLayout.Fill(44, 156, 44, 44),
            Exchange(window, gems: 1, coins: 100, x: -262),
            Exchange(window, gems: 5, coins: 550, x: 0),
            Exchange(window, gems: 20, coins: 2500, x: 262),
            FreeCoins(),
            FreeGems());
        // The spot ids given here have to agree with the keys by which GemStoreUI.GiveCoins finds
        // the start and the target of the coins.
        return Ui.Hold(window, WindowIDs.GEM_STORE_WINDOW_ID, Ui.Window(Ui.Key("Gems_Title"), 960, 800, Ui.GoBack,
            MoneyCounters.Compose("GemStoreTargetCoins", "GemStoreTargetGems", RectLayout.At(0.5f, 1, 480, 70, 16, -74)),
            offers.With(new ParticleUISpot { Id = "GemStoreSpawnPoint" })), order: 150);
    }

    private static SceneObject Exchange(GemStoreUI window, int gems, int coins, float x)
    {
        var reward = Ui.Text("", RectLayout.Center(170, 40, 0, -74), 30, FontWeight.ExtraBold);
        // Price and reward are left empty because GemsToCoinsButton writes both from its amounts
        // when it is enabled. The card thus shows the numbers it sells for.
        var button = Ui.PriceButton("icon-gem", "", null, look: UiLook.Secondary);
        var offer = new GemsToCoinsButton
        {
            amountGems = gems,
            amountCoins = coins,
            myButton = button.Button(),
            gemsText = button.Label(),
            coinsText = reward.Label(),
        };
        // The button itself has no action; its click goes through the component, which checks the
        // gems before it raises this event.
        offer.OnConvertGemsToCoins += window.OnClickConvertGemsToCoins;
        return Ui.Card(UiRarity.Common, Pictures.Get("icon-coin"), "", button).At(RectLayout.Center(208, 272, x, 70)).With(offer).Holding(reward);
    }

    private static SceneObject FreeCoins()
    {
        var offer = Offer("icon-coin", Ui.Key("Gems_FreeCoins"), -212);
        return offer.Button.Owner.With(new FreeCoinsButton
        {
            _IsFromGemStore = true,
            _Button = offer.Button,
            _RemainginAdsText = offer.Left,
            disableTimerText = offer.Timer,
            groupTexts = offer.Open,
            disableFilter = offer.Closed,
        });
    }

    private static SceneObject FreeGems()
    {
        var offer = Offer("icon-gem", Ui.Key("Gems_FreeGems"), 212);
        return offer.Button.Owner.With(new FreeGemsButton
        {
            _Button = offer.Button,
            _RemainginAdsText = offer.Left,
            disableTimerText = offer.Timer,
            groupTexts = offer.Open,
            disableFilter = offer.Closed,
        });
    }

    private static FreeOffer Offer(string icon, Words words, float x)
    {
        var left = Ui.Text("", RectLayout.At(0, 0, 210, 28, 84, 30), 20, FontWeight.SemiBold, TextAlign.Left);
        var timer = Ui.Text("", RectLayout.Fill(84, 12, 14, 56), 21, align: TextAlign.Left);
        var caption = Ui.Text(words, RectLayout.Fill(84, 12, 14, 56), 23, FontWeight.ExtraBold, TextAlign.Left);
        var open = Ui.Area("Offer", RectLayout.Fill(), caption);
        // The timer takes the same rectangle as the caption, so only one of the two areas should
        // show at a time. An offer starts open.
        var closed = Ui.Area("Empty", RectLayout.Fill(), timer).Hidden();
        var button = Ui.TextButton("", null, RectLayout.At(0.5f, 0, 400, 116, x, 24), UiLook.Secondary)
            .Holding(Ui.Picture(icon, RectLayout.At(0, 0.5f, 60, 60, 18, 8)), open, closed, left);
        return new FreeOffer(button.Button(), left.Label(), timer.Label(), open, closed);
    }

    /// <param name="Left">How many films are left.</param>
    /// <param name="Timer">When there are new ones.</param>
    private sealed record FreeOffer(Button Button, Label Left, Label Timer, SceneObject Open, SceneObject Closed);
}
