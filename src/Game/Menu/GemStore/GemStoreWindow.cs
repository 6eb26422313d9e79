/*
 * Lays out the gem store from the table "gem-store", with one exchange card for each row. Compose
 * creates GemStoreUI first, because Exchange connects the events of each card to it. The cards'
 * amounts start empty and are filled in by GemsToCoinsButton when it localizes.
 */
namespace Fernhallow;

/// <summary>Composes <see cref="GemStoreUI"/>: coins for gems, and buttons for ads that give coins or gems.</summary>
internal static class GemStoreWindow
{
    /// <summary>Size and places of the coin sprites on the card of each offer. Larger offers show more coins.</summary>
    private static readonly (float Size, Vector2[] Places)[] _heaps =
    [
        (112, [new(0, 0)]),
        (84, [new(0, 32), new(-38, -22), new(38, -22)]),
        (66, [new(0, 50), new(-31, 14), new(31, 14), new(-58, -26), new(0, -24), new(58, -26), new(-27, -40), new(29, -42)]),
    ];

    internal static SceneObject Compose()
    {
        var missing = Ui.Text("", RectLayout.At(0.5f, 1, 800, 44, 0, -14), 27);
        var window = new GemStoreUI { Missing = missing.Label() };
        var rates = TableFile.Read("gem-store");
        // The index is capped at the last heap: rows 0, 1 and 2 show 1, 3 and 8 coins, and any
        // further row shows 8 again.
        var exchanges = rates.Select((rate, i) => Exchange(window, rate.Int("gems"), rate.Int("coins"),
            _heaps[Math.Min(i, _heaps.Length - 1)]));
        var offers = Ui.Inset(RectLayout.Fill(44, 156, 44, 44),
            missing,
            Ui.Row(RectLayout.Center(740, 272, 0, 72), 30, exchanges).Sized(1.14f),
            FreeAdButtons.Coins(RectLayout.At(0.5f, 0, 400, 116, -212, 24), isFromGemStore: true),
            FreeAdButtons.Gems(RectLayout.At(0.5f, 0, 400, 116, 212, 24)));
        // The spawn spot on the offers and the target key on the coin counter are the two keys
        // that GemStoreUI.GiveCoins uses. Change them only together with it.
        return Ui.WindowCanvas(window, WindowIDs.GEM_STORE_WINDOW_ID, Ui.Window(Ui.Key("Gems_Title"), 960, 800, Ui.GoBack,
            MoneyCounters.Compose(ParticleUIKeys.GEM_STORE_TARGET_COINS_SPOT_KEY, ParticleUIKeys.GEM_STORE_TARGET_GEMS_SPOT_KEY,
                RectLayout.At(0.5f, 1, 480, 70, 16, -74), opensStore: false),
            offers.With(new ParticleUISpot { Id = ParticleUIKeys.GEM_STORE_SPAWN_SPOT_KEY })), order: 150);
    }

    private static SceneObject Exchange(GemStoreUI window, int gems, int coins, (float Size, Vector2[] Places) heap)
    {
        var reward = Ui.Text("", RectLayout.Center(170, 40, 0, -74), 30, FontWeight.ExtraBold);
        var button = Ui.PriceButton("icon-gem", "", null, style: ButtonStyle.Secondary);
        var offer = new GemsToCoinsButton
        {
            amountGems = gems,
            amountCoins = coins,
            myButton = button.Button(),
            gemsText = button.Label(),
            coinsText = reward.Label(),
        };
        offer.OnConvertGemsToCoins += window.OnClickConvertGemsToCoins;
        // Writes straight into the label of the window, so the text lasts until ShowMissingAmount
        // next replaces it, for example when the balance changes.
        offer.OnTooExpensive += price => window.Missing.Text = Shortage.Describe(CurrencyType.Gems, price);
        // The heap is raised by 30 to leave room for the reward below it: the lowest coin of the
        // largest heap moves from -42 to -12, while the reward text is centred at -74.
        var coinsShown = heap.Places.Select(at => Ui.Image("icon-coin", RectLayout.Center(heap.Size, heap.Size, at.X, at.Y + 30)));
        var card = Ui.Card(UiRarity.Common, null, "", button)
            .With(offer)
            .Holding([.. coinsShown, reward]);
        card.Part("Picture").Active = false; // the heap of coins takes the place of the picture
        return card;
    }
}
