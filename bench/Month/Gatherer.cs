/*
 * Plays the collecting part of a simulated visit by tapping the game's own objects and windows.
 * MonthPlayer calls BeginVisit once per visit, then FulfilWishes and Gather whenever the game is
 * free. Gather makes one round through goods, crops, coins, buildings, ads, the task board and
 * moments, with small limits per round, so that the rest stays for later rounds. The wait delegate
 * advances the game itself, so states can change during any wait and are read again afterwards.
 */
namespace Fernhallow.Bench;

/// <summary>
/// Collects for a simulated player what the village offers: goods, crops, the coins of the great tree, and rewards for wishes.
/// </summary>
internal sealed class Gatherer(PlayerProfile profile, PlayStatistics statistics, Action<float> wait)
{
    /// <summary>Largest number of objects that the player taps in one step.</summary>
    private const int ThingsPerCheck = 3;

    /// <summary>
    /// Remembers for each good whether the player sells it by hand, so that the choice is made only
    /// once.
    /// </summary>
    private readonly Dictionary<ResourceBarObjectUI, bool> _goods = [];
    /// <summary>
    /// The fixed seed repeats the same sequence of numbers in each run. Sales, moments and the
    /// daily gift share it, so an additional draw in one place shifts the later choices of the
    /// others.
    /// </summary>
    private readonly Random _chance = new(7);
    private readonly HashSet<string> _tappedMoments = [];
    /// <summary>
    /// Counted in minutes of play, as in the statistics, not in time on the clock.
    /// </summary>
    private double _nextMomentMinute;

    internal void Gather()
    {
        Sell();
        // Crops and coins share this count: after two crops, only one coin is tapped. Disabled
        // colliders don't use it up, because they are checked first.
        var touched = 0;
        foreach (var crop in Scenes.FindAll<BackgroundCropBehavior>())
        {
            if (crop.collider.Enabled && touched++ < ThingsPerCheck) crop.OnTap();
        }
        foreach (var coin in Scenes.FindAll<ClickableResource>())
        {
            if (coin._Collider.Enabled && touched++ < ThingsPerCheck) coin.OnClick();
        }
        if (Scenes.The<VadoTreeBuilding>() is { State: VadoTreeStates.Ready } tree)
        {
            tree.OnSelected();
            statistics.AddEvent("the great tree");
        }
        // The copy keeps the loop valid if a tap changes the list of buildings.
        foreach (var building in MainSceneController.Instance!.PlacedBuildings.ToArray()) Tap(building);
        if (SafeBoxManager.Instance is { CoinsToGive: > 0, HasClaimedCoins: false }) Empty();
        if (profile.WatchesAds) WatchStoreAds();
        ReadBoard();
        TapMoments();
        // Opens the window of the daily gift again, in case something else was open when it first appeared.
        if (!SnuvelDailyRewardManager.Instance.HasClaimedDailyReward
            && !MenuController.Instance.IsShowingAnyWindow() && _chance.Next(60) == 0)
            MenuController.Instance.ShowWindow(WindowIDs.DAILY_REWARD_WINDOW_ID, hideOtherWindows: true);
    }

    internal void BeginVisit()
    {
        // For other players the names stay, so a moment from an earlier visit doesn't count as
        // new.
        if (profile.TapsScenesDaily || profile.RepeatsMoments) _tappedMoments.Clear();
    }

    internal void FulfilWishes()
    {
        foreach (var neighbour in CharactersManager.Instance!.CharactersInScene.ToArray())
        {
            // Checked for each neighbour, because the previous wish may have opened something that
            // ends the free state.
            if (GameStates.Current == GameState.Free) FulfilWish(neighbour);
        }
    }

    private void Sell()
    {
        // Forgets goods that were clicked or have left the scene, so that the dictionary doesn't
        // grow over weeks of play.
        foreach (var sold in _goods.Keys.Where(static g => g.Clicked || !g.Owner.ActiveInScene).ToArray()) _goods.Remove(sold);
        var touched = 0;
        foreach (var good in Scenes.The<ResourceBarController>()!._ResourceContainer.GetBelow<ResourceBarObjectUI>())
        {
            // Drawn once per good: with a share of 0.25, about one in four is sold by hand. A new
            // draw in each round would sooner or later pick nearly all of them.
            if (!_goods.TryGetValue(good, out var isSeen)) _goods[good] = isSeen = _chance.NextSingle() < profile.ManualSaleShare;
            if (isSeen && !good.Clicked && touched++ < ThingsPerCheck) good.OnClick();
        }
    }

    private void Tap(BuildingObject building)
    {
        // Once a tap has opened a window, the remaining buildings wait for a later round.
        if (MenuController.Instance.IsShowingAnyWindow()) return;
        if (building.BuildingUIController?._CharacterToGiveIcon is { ActiveInScene: true } face)
        {
            statistics.AddEvent("invites the neighbour at " + building.MySaveData.DataId);
            face.Button().Click(); // after a restart, only the neighbour's face above the building reacts to taps
            return;
        }
        var isReady = building.SpecialBuildingRequest switch
        {
            ProducingBuilding { CurrentState: HarvBuildingState.ReadyToClaim or HarvBuildingState.Tutorial } => true,
            ConstructionBuildingImplementation { CurrentState: ConstructionBuildingState.ReadyToClaim } => true,
            _ => false,
        };
        if (!isReady) return;
        statistics.AddEvent("taps " + building.MySaveData.DataId);
        building.OnSelected();
    }

    private void FulfilWish(CharacterRequest neighbour)
    {
        if (neighbour.State == CharacterState.Resting && neighbour.HasRestAdAvailable && profile.WatchesAds)
        {
            neighbour.OnRequestClick();
            Scenes.Find<BackKeyHandler>()?.Owner.GetBelow<Button>().Last().Click(); // watches the ad
            AdViewer.WatchToEnd(wait);
        }
        // Relies on the order of CharacterState: all states before Photo are left alone. The state
        // is read after the ad, which may have changed it.
        if (neighbour.State < CharacterState.Photo) return;
        // ignores a wish for a building if no plot is free, because the game would offer to buy land again and again
        if (neighbour.request is RequestBuildEssentialBuilding && BuildingStoreButton.HasNoPlot) return;
        statistics.AddEvent($"{neighbour.CharacterID} wishes for {neighbour.State}");
        // Kept because the click below may already move the neighbour on to another state.
        var wish = neighbour.State;
        neighbour.OnRequestClick();
        if (wish == CharacterState.Photo) TakePicture();
        // Only petting needs more clicks. With the one above, there are at most ten, and they stop
        // as soon as the state changes.
        for (var strokes = 1; strokes < 10 && wish == CharacterState.Pet && neighbour.State == wish; strokes++)
        {
            wait(0.5f);
            neighbour.OnRequestClick();
        }
    }

    private void TakePicture()
    {
        // The screenshot window must already have been opened by the caller; the wait gives it
        // time to appear.
        wait(0.8f);
        var camera = (ScreenshotUI)MenuController.Instance.GetWindowByID(WindowIDs.SCREENSHOT_WINDOW_ID)!;
        camera._ButtonsContainer.Part("Shutter").Button().Click();
        wait(0.8f);
    }

    private void Empty()
    {
        var jar = Scenes.Find<SafeBoxUI>()!;
        statistics.AddEvent($"{SafeBoxManager.Instance!.CoinsToGive} coins in the jar");
        if (profile.WatchesAds)
        {
            jar.OnClickDuplicate();
            AdViewer.WatchToEnd(wait);
        }
        else jar.OnClickClaim();
    }

    /// <summary>Watches all ads for which the gem store offers coins and gems now.</summary>
    private void WatchStoreAds()
    {
        foreach (var offer in Scenes.Find<GemStoreUI>()!.Owner.GetBelow<FreeAdsButton>())
        {
            // Repeats the same offer until its button is disabled or the game is no longer free.
            while (offer._Button.Interactable && GameStates.Current == GameState.Free)
            {
                MenuController.Instance.ShowWindow(WindowIDs.GEM_STORE_WINDOW_ID, hideOtherWindows: true);
                wait(1);
                offer._Button.Click();
                statistics.AddEvent("watches an ad of the gem store");
                AdViewer.WatchToEnd(wait);
                MenuController.Instance.GoBack();
                wait(1);
            }
        }
    }

    /// <summary>
    /// Taps one of the moments in the village, and then waits before the next one. A moment is tapped a second time only after a neighbour
    /// has mentioned it, or if the player likes to repeat moments and there is no other one.
    /// </summary>
    private void TapMoments()
    {
        if (statistics.Minute < _nextMomentMinute || GameStates.Current != GameState.Free) return;
        var pause = profile.RepeatsMoments ? 0.5 : 1;
        var moments = SnuvelActivityLoader.LoadedActivities.Where(static a => a.Key is NCharacterActivityData).ToArray();
        // The search below takes the first match, so the shuffle makes the choice random.
        _chance.Shuffle(moments);
        // Adding a name succeeds only the first time, so new moments match at once and known ones
        // only if their date has recently changed. The search stops at the first match, which
        // leaves later names unmarked. Without a match, the value is null and fails the list
        // pattern.
        if (Array.Find(moments, a =>
            _tappedMoments.Add(a.Key.dataName) || a.Key.exclusions.AppearDateRecentlyChanged).Value is not [var thing, ..])
        {
            if (!profile.RepeatsMoments || moments.Length == 0) return;
            _nextMomentMinute = statistics.Minute + pause;
            // The array is shuffled, so the first entry is a random known moment. It isn't
            // recorded with AddMoment.
            moments[0].Value[0].Owner.Get<TapArea>()!.Tap(new Pointer());
            return;
        }
        _nextMomentMinute = statistics.Minute + pause;
        statistics.AddMoment(thing.data.dataName);
        thing.Owner.Get<TapArea>()!.Tap(new Pointer());
    }

    private void ReadBoard()
    {
        var board = SnuvelDailyTaskManager.Instance;
        if (!board.IsTaskBuildingPlaced || board.HasClaimedDailyReward || board.TasksForToday.Count == 0) return;
        foreach (var task in board.TasksForToday.ToArray())
        {
            if (task is TakePhotosDailyTask { Status: TasksStatus.InProgress })
            {
                MenuController.Instance.ShowWindow(WindowIDs.SCREENSHOT_WINDOW_ID, hideOtherWindows: true);
                TakePicture();
                // Ends the round after one picture; rewards of later tasks wait for the next call.
                return;
            }
            if (task.Status != TasksStatus.ReadyToClaim) continue;
            statistics.AddEvent("task " + task.ID);
            task.ClaimReward();
            task.GiveRewards("");
        }
        // The final reward needs all tasks completed, including those claimed just above.
        if (!board.TasksForToday.TrueForAll(static t => t.Status == TasksStatus.Completed)) return;
        statistics.AddEvent("all tasks");
        board.ClaimFinalReward();
    }
}
