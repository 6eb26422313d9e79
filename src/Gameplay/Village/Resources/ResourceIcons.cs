/*
 * Builds two object trees in code: a card for selling one kind of goods and a row for upgrading
 * it. Each method first makes the visible parts, then hands their images, labels and buttons to
 * the component that drives them, ResourceBarObjectUI or ResourceUpgradeBarObject, and attaches
 * the parts as children. Names, levels, prices and icon sprites start empty, because the same
 * layout serves any kind of goods.
 */
namespace Fernhallow;

/// <summary>Builds the cards in the row of goods, and the rows in the window for upgrades.</summary>
internal static class ResourceIcons
{
    /// <summary>Size of a card, including half the gap on each side. A tap between two cards therefore still hits one of them.</summary>
    internal static Vector2 Size { get; } = new(120, 116);

    internal static SceneObject ComposeIcon()
    {
        var icon = Ui.Image(default(Sprite), RectLayout.Center(58, 58, 0, 3));
        var price = Ui.Heading("", RectLayout.At(0.5f, 0, 76, 28, 14, 9), 21);
        var level = Ui.Text("", RectLayout.At(0, 1, 74, 24, 10, -7), 18, align: TextAlign.Left);
        var half = Ui.Badge("½").At(RectLayout.At(1, 1, 38, 38, 6, 6)).Named("Half price");
        // The image is transparent because the look of the card comes from the plate. As a
        // component of the root it belongs to the full 120 by 116, not only to the narrower plate.
        var (button, field) = (new Button { IsQuiet = true }, new Image { Tint = Color.Clear });
        // Insets of 4 on both sides leave a plate 112 wide in a card of 120, so the plates of two
        // adjoining cards are 8 apart.
        var plate = Ui.StretchedImage("ui-panel-inset", RectLayout.Fill(left: 4, right: 4)).Holding(
            icon, level, Ui.Image("icon-coin", RectLayout.At(0, 0, 26, 26, 15, 10)), price, half);
        // SwipeToSell derives the reach of the row from the same Size: 5 cards reach 5 * 120 / 2 =
        // 300 to each side of the middle. The root must therefore keep exactly this size.
        return new SceneObject("Resource")
        {
            Rect = RectLayout.Center(Size.X, Size.Y),
            Components =
            {
                field,
                button,
                new ResourceBarObjectUI
                {
                    _IconImage = icon.Get<Image>()!,
                    _PriceText = price.Label(),
                    _LevelText = level.Label(),
                    _HalfPriceObject = half,
                    _ClickButton = button,
                    _ButtonImage = field,
                    ClaimFeedback = SaleEffect(icon, new SaleSound(),
                        new ScaleStep { Target = icon, To = new Vector2(1.35f), Seconds = 0.22f, ReturnsToStart = true }),
                    ForcedClaimFeedback = SaleEffect(icon, new FeedbackSoundSnuvel { soundName = "SoldAway_SFX_UI" },
                        new RotateStep { Target = icon, By = -25, Seconds = 0.25f }),
                },
            },
            Children = { plate },
        };
    }

    /// <summary>
    /// Creates the animation and sound of a sale. They are on the icon's object, so that they are switched on and off together with the
    /// card.
    /// </summary>
    private static FeedbackPlayer SaleEffect(SceneObject icon, FeedbackStep sound, FeedbackStep move)
    {
        var sale = new FeedbackPlayer { Steps = { move, sound } };
        // A card calls this twice, for a normal and for a forced sale, so its icon carries two
        // players.
        icon.Components.Add(sale);
        return sale;
    }

    internal static SceneObject ComposeRow()
    {
        var icon = Ui.Image(default(Sprite), RectLayout.At(0, 0.5f, 84, 84, 22, 0));
        var name = Ui.Text("", RectLayout.At(0, 1, 260, 44, 124, -18), 28, align: TextAlign.Left);
        var level = Ui.Text("", RectLayout.At(0, 0, 120, 34, 124, 20), 22, FontWeight.SemiBold, TextAlign.Left);
        var reward = Ui.Text("", RectLayout.At(0, 0.5f, 90, 44, 448, 0), 28, align: TextAlign.Left);
        var percent = Ui.Text("", RectLayout.Fill(), 27, FontWeight.ExtraBold);
        percent.Label().Style = new TextStyle { Color = Color.Hex("#37692F") };
        // The percentage sits in a container of its own, which ResourceUpgradeBarObject hides at
        // the highest level.
        var more = Ui.Container("More", RectLayout.At(0, 0.5f, 96, 40, 536, 0), percent);
        var button = Ui.PriceButton("icon-coin", "", null, RectLayout.At(1, 0.5f, 204, 84, -20, 0));
        // This one player is both a component of the row and its upgradeFeedback, which
        // UpgradeResource plays after a purchase.
        var upgradeEffect = new FeedbackPlayer
        {
            Steps =
            {
                new ScaleStep { Target = icon, To = new Vector2(1.3f), Seconds = 0.2f, ReturnsToStart = true },
                new FeedbackSoundSnuvel { soundName = "Upgrade_SFX_UI" },
            },
        };
        // The height of 124 and the 14 that ResourceUpgradeWindow passes to its list add up to
        // 138, the HeightOfRow by which ResourceUpgradeUI shrinks the window. Change them
        // together.
        return new SceneObject("Upgrade")
        {
            Rect = RectLayout.Center(860, 124),
            Components =
            {
                new Image { Sprite = Sprites.Get("ui-panel-inset") },
                upgradeEffect,
                new ResourceUpgradeBarObject
                {
                    upgradeFeedback = upgradeEffect,
                    _ResourceIcon = icon.Get<Image>()!,
                    _LevelText = level.Label(),
                    _NameText = name.Label(),
                    _CurrentRewardText = reward.Label(),
                    _UpgradePercentText = percent.Label(),
                    _UpgradePrice = button.Label(),
                    Coin = button.Part("Currency"),
                    _UpgradeButton = button.Button(),
                    IncreasePercentObject = more,
                },
            },
            Children = { icon, name, level, Ui.Image("icon-coin", RectLayout.At(0, 0.5f, 42, 42, 398, 0)), reward, more, button },
        };
    }
}
