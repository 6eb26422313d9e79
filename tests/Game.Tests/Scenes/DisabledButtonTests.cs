/*
 * Checks that a tap on a disabled button tells the player why it is disabled, and that this reason
 * goes away in time. The first test uses up ads, coins and gems, opens the menu windows and the
 * styles store, and taps the disabled controls in them. A tap passes if an explanation already
 * stands at the button or if a new text appears. The second test follows the reason of one button
 * until money arrives or its window closes, and then taps during an input lock.
 */
using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>Taps all disabled buttons as a player without money who has watched all ads.</summary>
public sealed partial class DisabledButtonTests() : SettledVillage(
    4, "resources.upgrade", "dailytasks.specialbuilding", "clothes.store", "styles.store")
{
    /// <summary>
    /// Stands for a page inside the customization window, so it is never passed to ShowWindow: Open
    /// shows that window first and then the store in it.
    /// </summary>
    private const string StyleStore = "LooksStore";

    /// <summary>
    /// Keys of texts that already explain why a button is disabled. A button with such a text on it or beside it needs no other
    /// explanation.
    /// </summary>
    private static readonly string[] _explanations = ["Gems_Out", "Max_Button", "ClothesStore_Nap"];

    [Fact]
    public void Every_disabled_button_explains_the_reason_after_a_tap()
    {
        UseUpAds();
        var (unexplained, testedWindows) = (new List<string>(), new List<string>());
        foreach (var window in Menu.menuWindows.Select(static w => w.ID).Append(StyleStore).ToArray())
        {
            Open(window);
            // The list is copied before the first tap, because a tap can change which controls are
            // there or disabled. Those that no longer run by their turn are skipped.
            foreach (var button in DisabledControls().ToArray())
            {
                if (!button.Running) continue;
                var before = TextsOnScreen();
                var name = $"{window}: {button.Owner.Parent!.Name}/{button.Owner.Name}";
                Game.Tap(button.Owner.Transform.ToScreen(button.Owner.Transform.Bounds.Center));
                Game.Run(1.2f);
                testedWindows.Add(window);
                Game.SaveScreenshot($"rests-{window}-{testedWindows.Count}");
                // A new label counts as a reason, and so does an old label with a new text,
                // because pairs of both are compared. Texts that only vanish leave a subset and
                // explain nothing.
                if (!IsExplained(button) && TextsOnScreen().IsSubsetOf(before)) unexplained.Add(name);
                Live(5);
            }
        }
        Assert.True(unexplained.Count == 0, "Nobody knows why these rest: " + string.Join(", ", unexplained));
        // Without this check the test would also pass if no disabled button had been found, as the
        // list of unexplained ones would then be empty.
        Assert.Superset(new HashSet<string>
        {
            WindowIDs.GEM_STORE_WINDOW_ID, WindowIDs.BUILDING_STORE_WINDOW_ID, WindowIDs.RESOURCE_UPGRADE_WINDOW_ID,
            WindowIDs.CLOTHES_SUITCASE_WINDOW_ID, "DailyTasks", StyleStore,
        }, testedWindows.ToHashSet());
    }

    [Fact]
    public void The_reason_disappears_when_the_button_is_enabled_or_its_window_closes()
    {
        Money.AddCoins(-Money.Coins);
        foreach (var end in (Action[])[static () => Money.AddCoins(100_000), static () => Menu.GoBack()])
        {
            var window = Show<ResourceUpgradeUI>(WindowIDs.RESOURCE_UPGRADE_WINDOW_ID);
            var button = window.Owner.GetBelow<ResourceUpgradeBarObject>()[0]._UpgradeButton;
            Game.Run(1);
            // The text is read while the button is disabled, so that the same text can be looked
            // for after the end.
            var reason = button.DisabledReason!();
            Tap(button);
            Assert.True(IsShown(reason));
            end();
            Game.Run(0.5f);
            Assert.False(IsShown(reason));
            // Takes back the 100,000 coins of the first round, so that the second one starts
            // without money too.
            Money.AddCoins(-Money.Coins);
            Menu.GoBack();
            Game.Run(1);
        }
        AddAds();
        var refreshButton = Show<StoreSuitcaseUI>(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID)._refreshButton;
        Touches.LockInput(); // during the lock a tap has no effect and needs no explanation
        Tap(refreshButton);
        // The button must still be enabled after the tap, and its reason must not be on the
        // screen.
        Assert.Equal((true, false), (refreshButton.IsInteractable, IsShown(refreshButton.DisabledReason!())));

        void Tap(Button button)
        {
            Game.Tap(button.Owner.Transform.ToScreen(button.Owner.Transform.Bounds.Center));
            Game.Run(0.2f);
        }

        static bool IsShown(string text) => Scenes.FindAll<Label>().Any(l => l.Running && l.Text == text);
    }

    /// <summary>
    /// Brings the game into the state in which the buttons are disabled, so it has to run before
    /// the windows are tested. The counter remainingAds goes up here: the first loop watches ads
    /// until it reaches 3.
    /// </summary>
    private void UseUpAds()
    {
        var ads = AddAds();
        while (FreeGemsADController.Instance.SavedData.remainingAds < 3) Watch(FreeGemsADController.Instance.WatchGemsAD);
        Watch(Show<StoreSuitcaseUI>(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID)._refreshButton.Click);
        Open(StyleStore);
        while (Scenes.Find<LooksStoreUI>()!._refreshButton is { IsInteractable: true } refreshButton) Watch(refreshButton.Click);
        var look = Scenes.Find<LooksStoreUI>()!._HairColorContainers[0].LookData!;
        LooksInventoryController.Instance.AddHairColorToInventory(look.ID, showNewHairColorIcon: false);
        var clothes = StoreClothesController.Instance.GetCLotheBoxData(StoreClothesController._ClothesBoxByADKey)!;
        var looks = LooksStoreController.Instance.GetLooksBoxData(LooksStoreController.LooksBoxByADKey)!;
        // Leaves both ad boxes without claims and with a running timer.
        foreach (var box in (BoxSaveData[])[clothes, looks])
            (box.remainingClaims, box.isTimerActive, box.timerEndString) = (0, true, "05/01/2026 23:00:00");
        // Adding the negative balance leaves zero. This comes last, so that money received during
        // the steps above is taken as well.
        Money.AddGems(-Money.Gems);
        Money.AddCoins(-Money.Coins);

        // Fails if the action didn't take the offered ad, and then waits for the next one, which
        // the following call needs.
        void Watch(Action begin)
        {
            begin();
            Assert.False(ads.HasAd);
            Game.RunUntil(() => ads.HasAd);
        }
    }

    private void Open(string window)
    {
        Menu.ShowWindow(window == StyleStore ? WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID : window, hideOtherWindows: true);
        Game.Run(1);
        if (window == StyleStore) Scenes.Find<LooksStoreUI>()!.Show();
        Game.Run(1);
    }

    /// <summary>Returns the disabled controls that a tap would reach.</summary>
    private static IEnumerable<Control> DisabledControls() =>
        Scenes.FindAll<Control>().Where(static c => c is { Running: true, IsInteractable: false }
        && EventSystem.HitsAt(c.Owner.Transform.ToScreen(c.Owner.Transform.Bounds.Center)).FirstOrDefault()?.GetAbove<Control>() == c);

    /// <summary>
    /// Searches the labels below the button and below its siblings. The whole text must equal an
    /// explanation in the current language.
    /// </summary>
    private static bool IsExplained(Control button) => button.Owner.GetBelow<Label>().Concat(button.Owner.Parent!.Children.SelectMany(
        static c => c.GetBelow<Label>())).Any(static l => _explanations.Any(w => l.Text == Localization.Get(w)));

    /// <summary>
    /// Returns the labels with their texts. Texts without words, such as countdowns, are left out, as they change by themselves.
    /// </summary>
    private static HashSet<(Label, string)> TextsOnScreen() =>
        [.. Scenes.FindAll<Label>().Where(static l => l.Running && Word().IsMatch(l.Text)).Select(static l => (l, l.Text))];

    /// <summary>
    /// Two letters in a row make a word: "Max" matches, but "12:05" and "1h 20m" don't.
    /// </summary>
    [GeneratedRegex(@"\p{L}{2}")]
    private static partial Regex Word();
}
