using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>A poor player who has seen all films taps whatever is grey.</summary>
public sealed partial class DisabledButtonTests() : SettledVillage(
    4, "resources.upgrade", "dailytasks.specialbuilding", "clothes.store", "styles.store")
{
    private const string StyleStore = "LooksStore";

    /// <summary>What stands on a button, or beside it, and says enough.</summary>
    private static readonly string[] _written = ["Gems_Out", "Max_Button", "ClothesStore_Nap"];

    [Fact]
    public void Whatever_rests_says_why_and_can_be_read()
    {
        UseUpAds();
        var (silent, asked) = (new List<string>(), new List<string>());
        foreach (var window in Menu.menuWindows.Select(static w => w.ID).Append(StyleStore).ToArray())
        {
            Open(window);
            foreach (var button in Resting().ToArray())
            {
                if (!button.Running) continue;
                var before = WordsOnScreen();
                var name = $"{window}: {button.Owner.Parent!.Name}/{button.Owner.Name}";
                Game.Tap(button.Owner.Transform.ToScreen(button.Owner.Transform.Bounds.Center));
                Game.Run(1.2f);
                asked.Add(window);
                Game.SaveScreenshot($"rests-{window}-{asked.Count}");
                if (!IsExplained(button) && WordsOnScreen().IsSubsetOf(before)) silent.Add(name);
                Live(5);
            }
        }
        Assert.True(silent.Count == 0, "Nobody knows why these rest: " + string.Join(", ", silent));
        Assert.Superset(new HashSet<string>
        {
            WindowIDs.GEM_STORE_WINDOW_ID, WindowIDs.BUILDING_STORE_WINDOW_ID, WindowIDs.RESOURCE_UPGRADE_WINDOW_ID,
            WindowIDs.CLOTHES_SUITCASE_WINDOW_ID, "DailyTasks", StyleStore,
        }, asked.ToHashSet());
    }

    [Fact]
    public void What_it_said_goes_when_it_wakes_up_or_its_window_closes_and_who_is_awake_has_no_excuse()
    {
        Money.AddCoins(-Money.Coins);
        foreach (var end in (Action[])[static () => Money.AddCoins(100_000), static () => Menu.GoBack()])
        {
            var window = Show<ResourceUpgradeUI>(WindowIDs.RESOURCE_UPGRADE_WINDOW_ID);
            var button = window.Owner.GetBelow<ResourceUpgradeBarObject>()[0]._UpgradeButton;
            Game.Run(1);
            var reason = button.DisabledReason!();
            Tap(button);
            Assert.True(IsSaid(reason));
            end();
            Game.Run(0.5f);
            Assert.False(IsSaid(reason));
            Money.AddCoins(-Money.Coins);
            Menu.GoBack();
            Game.Run(1);
        }
        AddAds();
        var others = Show<StoreSuitcaseUI>(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID)._refreshButton;
        Touches.LockInput(); // the tap comes too early, and means nothing
        Tap(others);
        Assert.Equal((true, false), (others.IsInteractable, IsSaid(others.DisabledReason!())));

        void Tap(Button button)
        {
            Game.Tap(button.Owner.Transform.ToScreen(button.Owner.Transform.Bounds.Center));
            Game.Run(0.2f);
        }

        static bool IsSaid(string words) => Scenes.FindAll<Label>().Any(l => l.Running && l.Text == words);
    }

    private void UseUpAds()
    {
        var films = AddAds();
        while (FreeGemsADController.Instance.SavedData.remainingAds < 3) Watch(FreeGemsADController.Instance.WatchGemsAD);
        Watch(Show<StoreSuitcaseUI>(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID)._refreshButton.Click);
        Open(StyleStore);
        while (Scenes.Find<LooksStoreUI>()!._refreshButton is { IsInteractable: true } others) Watch(others.Click);
        var look = Scenes.Find<LooksStoreUI>()!._HairColorContainers[0].LookData!;
        LooksInventoryController.Instance.AddHairColorToInventory(look.ID, showNewHairColorIcon: false);
        var clothes = StoreClothesController.Instance.GetCLotheBoxData(StoreClothesController._ClothesBoxByADKey)!;
        var looks = LooksStoreController.Instance.GetLooksBoxData(LooksStoreController.LooksBoxByADKey)!;
        foreach (var box in (BoxSaveData[])[clothes, looks])
            (box.remainingClaims, box.isTimerActive, box.timerEndString) = (0, true, "05/01/2026 23:00:00");
        Money.AddGems(-Money.Gems);
        Money.AddCoins(-Money.Coins);

        void Watch(Action begin)
        {
            begin();
            Assert.False(films.HasAd);
            Game.RunUntil(() => films.HasAd);
        }
    }

    private void Open(string window)
    {
        Menu.ShowWindow(window == StyleStore ? WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID : window, hideOtherWindows: true);
        Game.Run(1);
        if (window == StyleStore) Scenes.Find<LooksStoreUI>()!.Show();
        Game.Run(1);
    }

    /// <summary>Grey, and the first thing that a finger meets there.</summary>
    private static IEnumerable<Control> Resting() =>
        Scenes.FindAll<Control>().Where(static c => c is { Running: true, IsInteractable: false }
        && EventSystem.HitsAt(c.Owner.Transform.ToScreen(c.Owner.Transform.Bounds.Center)).FirstOrDefault()?.GetAbove<Control>() == c);

    private static bool IsExplained(Control button) => button.Owner.GetBelow<Label>().Concat(button.Owner.Parent!.Children.SelectMany(
        static c => c.GetBelow<Label>())).Any(static l => _written.Any(w => l.Text == Localization.Get(w)));

    /// <summary>Without mere figures: time passes by itself.</summary>
    private static HashSet<(Label, string)> WordsOnScreen() =>
        [.. Scenes.FindAll<Label>().Where(static l => l.Running && Word().IsMatch(l.Text)).Select(static l => (l, l.Text))];

    [GeneratedRegex(@"\p{L}{2}")]
    private static partial Regex Word();
}
