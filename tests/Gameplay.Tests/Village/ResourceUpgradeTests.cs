/*
 * Covers the buying of resource levels in the upgrade window and with the button in the HUD. The
 * tests compare three things after a press: the coins, the level held by ResourcesManager and the
 * text on the screen. They also check that a level outlives a restart and a damaged save, and that
 * coins reserved for a building can't be spent on an upgrade.
 */
namespace Fernhallow.Tests;

public sealed class ResourceUpgradeTests : VillageGame
{
    /// <summary>
    /// Looked up at each use, because a stored reference could belong to the game before a restart.
    /// </summary>
    private static ResourcesManager Resources => ResourcesManager.Instance!;

    [Fact]
    public void Each_upgrade_costs_the_displayed_price_and_levels_survive_a_restart()
    {
        // The two buildings use up the 200 coins, so the rows below start without money and their
        // buttons are disabled.
        Money.AddCoins(200);
        foreach (var id in (string[])["lumberjack.building", "mushroom.building"])
        {
            Buy(id);
            Confirm();
        }
        var price = Resources.GetResourceUpgradeCost("wood");
        Show<ResourceUpgradeUI>("ResourcesUpgrade");
        // Sorted by position among their siblings, since the order in which the scene returns
        // objects needn't be the order on the screen. The first row is wood.
        var rows = Scenes.FindAll<ResourceUpgradeBarObject>().OrderBy(static r => r.Owner.SiblingIndex).ToArray();
        Assert.Equal(2, rows.Length);
        Assert.All(rows, static r => Assert.False(r._UpgradeButton.IsInteractable));
        // The 7 extra coins show that exactly the displayed price is taken. They are too few for
        // the next level, so the second click changes nothing.
        Money.AddCoins(price + 7);
        Assert.Equal(("Lv 1", price.ToString(null, null)), (rows[0]._LevelText.Text, rows[0]._UpgradePrice.Text));
        rows[0]._UpgradeButton.Click();
        Assert.Equal((7, "Lv 2"), (Money.Coins, rows[0]._LevelText.Text));
        Assert.Equal((2, 1), (Resources.GetResourceLevel("wood"), Resources.GetResourceLevel("mushroom")));
        rows[0]._UpgradeButton.Click();
        Assert.Equal(2, Resources.GetResourceLevel("wood"));

        // With this many coins, only the highest level can disable the button and end the loop.
        Money.AddCoins(100_000_000);
        while (rows[0]._UpgradeButton.IsInteractable) rows[0]._UpgradeButton.Click();
        Assert.Equal(BuildingDataOf("lumberjack.building").BuildingResourceData!.UpgradeData.MaxLevel, Resources.GetResourceLevel("wood"));
        Assert.Equal("MAX", rows[0]._UpgradePrice.Text);
        Game.Run(0.5f);
        Game.SaveScreenshot("best-goods");
        Restart();
        Assert.Equal(BuildingDataOf("lumberjack.building").BuildingResourceData!.UpgradeData.MaxLevel, Resources.GetResourceLevel("wood"));

        // Writes the present save, in which wood has its highest level, to the preferences. The
        // next start then finds it as the earlier save to compare with.
        var save = SaveManager.MakeBackup();
        Preferences.Open(App.PersistentFolder);
        SaveManager.CollectionPlayerPref = save;
        Preferences.Flush();
        Game.Expect("wood had level"); // The save contains a lower level than an earlier save, which shows that it is damaged.
        // The list is replaced during the restart by one with a new entry for wood. The game must
        // notice the drop and keep the higher level.
        Restart(before: static () => SaveManager.SetPersistentVariable("47fd6429-e2cd-427f-91a8-8025d0bddfbe",
            new ResourceUpgradeSaveData { ResourceUpgradeList = [new ResourceUpgradeObject("wood")] }));
        Preferences.Close();
        Assert.Equal(BuildingDataOf("lumberjack.building").BuildingResourceData!.UpgradeData.MaxLevel, Resources.GetResourceLevel("wood"));
    }

    [Fact]
    public void The_button_in_the_HUD_offers_the_cheapest_upgrade_that_can_be_paid()
    {
        Money.AddCoins(80);
        Buy("lumberjack.building");
        Confirm();
        PlaceBuilding("resources.upgrade");
        var button = Scenes.Find<ResourceUpgradeButton>()!;
        var marker = Scenes.Find<ResourceUpgradeIcon>()!;
        Assert.False(button._ButtonObject.Active || marker._NotificationIcon.Active);
        var price = Resources.GetResourceUpgradeCost("wood");
        Money.AddCoins(price);
        Assert.Equal((true, price.ToString(null, null), "Lv. 1"),
            (button._ButtonObject.Active, button._PriceText.Text, button._LevelText.Text));
        Assert.True(marker._NotificationIcon.Active && marker._Outline.Active);
        // The event makes the resource's bar appear, so its level text can be compared with the
        // button. The two use different spellings, "Lv 1" and "Lv. 1".
        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.RunUntil(static () => Scenes.Find<ResourceBarObjectUI>() != null);
        var log = Scenes.Find<ResourceBarObjectUI>()!;
        Assert.Equal(("Lv. 1", "Lv 1"), (button._LevelText.Text, log._LevelText.Text));
        Buy("bench.rest");
        Assert.False(button._ButtonObject.Active); // the button is hidden, because some of the coins are reserved for the bench
        // Called directly, as the hidden button can't be pressed. The method itself must refuse to
        // spend reserved coins.
        button.UpgradeCurrentResource();
        Assert.Equal(price, Money.Coins);
        // Going back cancels the bench and frees its coins, after which the button returns.
        Menu.GoBack();
        Game.Run(0.1f);
        Assert.True(button._ButtonObject.Active);
        button.UpgradeCurrentResource();
        // The first call spent the whole price, so this one has nothing to pay with and the level
        // stays at 2.
        button.UpgradeCurrentResource();
        Assert.Equal((0, 2, false), (Money.Coins, Resources.GetResourceLevel("wood"), button._ButtonObject.Active));
    }

    /// <summary>A double click counts once, as the second click would pay a price that the player hasn't read.</summary>
    [Theory]
    [InlineData(2, 0.2f, 1)]
    [InlineData(6, 0.2f, 5)] // the second tap is ignored as part of a double click, and each further tap buys a level
    [InlineData(6, 0.45f, 6)]
    public void Each_tap_buys_a_level_but_a_double_click_buys_only_one(int presses, float pause, int levels)
    {
        PlaceBuilding("lumberjack.building");
        PlaceBuilding("resources.upgrade");
        // Enough for all the levels in this test, so only the timing of the taps decides how many
        // are bought.
        Money.AddCoins(10_000_000);
        Game.Run(1);
        Press(Scenes.Find<ResourceUpgradeButton>()!._ButtonObject.Get<Button>()!);
        Show<ResourceUpgradeUI>("ResourcesUpgrade");
        Game.Run(1);
        Press(Scenes.Find<ResourceUpgradeBarObject>()!._UpgradeButton);

        // Compares with the level before the taps, because the second button starts from the
        // levels that the first has bought. Both buttons must follow the same rule.
        void Press(Button button)
        {
            var before = Resources.GetResourceLevel("wood");
            for (var i = 0; i < presses; i++)
            {
                Game.Tap(button.Owner.Transform.ToScreen(button.Owner.Transform.Bounds.Center));
                Game.Run(pause);
            }
            Assert.Equal(before + levels, Resources.GetResourceLevel("wood"));
        }
    }
}
