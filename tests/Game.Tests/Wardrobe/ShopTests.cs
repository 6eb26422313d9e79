/*
 * Buys a piece of clothing in the store, once in English and once in Spanish. Both rounds run in
 * the same game, each with new coins, and go from the store through the question to the gift
 * window. If PICTURES names a folder, each stage leaves a picture there, so that the texts can be
 * looked at in both languages.
 */
using Fernhallow.Core;
using Fernhallow.Economy;
using Fernhallow.Framework;
using Fernhallow.Presentation;
using Fernhallow.Wardrobe;

namespace Fernhallow.Game.Tests;

public sealed class ShopTests : VillageGame
{
    private int _step;

    private void Picture(string name)
    {
        if (Environment.GetEnvironmentVariable("PICTURES") is { } folder) Game.SavePicture(Path.Combine(folder, $"{++_step:00}-{name}.png"));
    }

    [Fact]
    public void A_piece_is_bought_after_one_question_and_comes_out_of_a_gift()
    {
        foreach (var language in (string[])["en", "es"])
        {
            Localization.Instance.SelectLanguage(language);
            Money.AddCoins(20000);
            Show<StoreSuitcaseUI>(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID);
            Game.Run(0.5f);
            Picture("store-" + language);
            Scenes.FindAll<StoreClotheItemContainer>().First().OnClickContainer();
            Game.Run(2.5f);
            Picture("confirm-" + language);
            Scenes.Find<ConfirmPurchaseUI>()!.ConfirmPurchase();
            // Long enough to catch the gift while it opens; the exit button is checked only after
            // a further wait.
            Game.Run(1.2f);
            Picture("opening-" + language);
            Game.Run(3.5f);
            Assert.True(Menu.IsWindowShowing(WindowIDs.SUITCASE_BFD_WINDOW_ID));
            Assert.True(Scenes.Find<SuitcaseBFDUI>()!._ExitButton.ActiveInScene);
            Picture("gift-" + language);
        }
    }
}
