/*
 * Lists what can interrupt the player and pairs the entries for OverlapTest. An entry joins a
 * probe, which tells whether it can be seen now, to a trigger that brings it about; it may also
 * change the saved village before the start, prepare the running one and tell when it is
 * completed. Two helper methods build the entries that follow a pattern. All joins both lists, and
 * Pairs combines All with itself, leaving out two plain windows and two sources with the same
 * requirement. Static members are initialised from top to bottom, so Newcomer and both lists must
 * stay above All.
 */
using System.Net;

namespace Fernhallow.Tests;

/// <summary>
/// All tutorials, stories, windows and notices that ask for the player's attention. <see cref="OverlapTest"/> tests each pair of them.
/// </summary>
internal static class AttentionSources
{
    /// <summary>
    /// The carrot tutorial and the guided purchase both name this building as their requirement,
    /// which keeps them out of one pair: each of them has to see the farm arrive.
    /// </summary>
    private const string Farm = BuildingIds.CarrotFarm;

    /// <summary>The arrival of the last neighbour, whose story contains pauses.</summary>
    internal static readonly AttentionSource Newcomer =
        new("a new neighbour", static () => IsOpen(WindowIDs.CHARACTER_BFD_WINDOW_ID) || IsStoryPlaying("character.quill"), static m =>
            m.Press(OverlapTest.Building("postoffice.building")!.BuildingUIController!._CharacterToGiveIcon!))
        {
            // Both properties are set: NewCharacterIntroduction tells the story, but the player
            // has to press the icon at the post office first. IsPlayerStarted makes the test
            // repeat that press until the source has appeared.
            StartedBy = typeof(NewCharacterIntroduction),
            IsPlayerStarted = true,
            LastTextKey = "TALK_CHARACTER_QUILL_9",
            Save = static v => v.Add("postoffice.building", CharacterState.None),
            IsDone = static () => OverlapTest.Neighbour("character.quill") is { } quill
                && quill.State != CharacterState.None,
        };

    /// <summary>Sources that the game starts by itself, such as a tip.</summary>
    private static readonly AttentionSource[] _selfStarted =
    [
        Newcomer,
        new("a neighbour's wish", static () => IsStoryPlaying("BuildStylesStore") || IsBeingPlaced("styles.store.site"), static m =>
            m.Press(OverlapTest.Neighbour("character.scout")!.Owner))
        {
            // StartedBy stays null because the press on the neighbour starts the story directly.
            // The probe also accepts the site in the player's hand, so the source still counts as
            // present after the story has ended and a place must be chosen.
            IsPlayerStarted = true,
            Save = static v => v.Add("lumberjack.building", CharacterState.BuildStyleStore),
            IsDone = static () => OverlapTest.Building("styles.store.site") != null,
        },
        new("a finished site", static () => IsStoryPlaying("clothes.store.site"),
            static m => m.Press(OverlapTest.Building("clothes.store.site")?.Owner))
        {
            // The requirement names the finished store, not the site. The clothing tutorial places
            // that same store, so a pair of the two could fulfil each other's conditions.
            StartedBy = typeof(StoryMode),
            IsPlayerStarted = true,
            Requirement = BuildingIds.ClothesStore,
            Save = static v => v.Add("clothes.store.site"),
            IsDone = static () => OverlapTest.Building(BuildingIds.ClothesStore) != null,
        },
        CreateTutorial(BuildingIds.ClothesStore, "hasFinishedClothingTutorial",
            TutorialKeys.ClickClothingBuilding, TutorialKeys.DressRoza, TutorialKeys.CatDialogue),
        CreateTutorial(BuildingIds.NoticeBoard, "hasFinishedDailyTasksTutorial",
            TutorialKeys.ClickDailyTasksBuilding, TutorialKeys.ClaimTutorialDailyTask),
        CreateTutorial(BuildingIds.ToolShed, "hasFinishedResourceUpgradeTutorial", TutorialKeys.UpgradeResourceFirstDialogue,
            TutorialKeys.ClickResourceUpgradeBuilding, TutorialKeys.UpgradeResource, TutorialKeys.UpgradeResourceFinalDialogue),
        CreateTutorial(Farm, "hasFinishedCarrotBuildingTutorial", TutorialKeys.CarrotBuildingDialogue),
        new("the guided purchase",
            static () => BuildingsTutorialsSnuvel.Instance!.CurrentStep != null && !IsOpen(WindowIDs.BUILDING_STORE_WINDOW_ID),
            static _ => CurrencyManager.Data.AddCoins(OverlapTest.BuildingDataOf(Farm).Price))
        {
            // The trigger only adds coins worth the farm's price; BuildingsTutorialsSnuvel has to
            // react by itself. While the building store is open the probe answers no, even if a
            // step is current, and the source is completed once the farm stands.
            StartedBy = typeof(BuildingsTutorialsSnuvel),
            Requirement = Farm,
            IsDone = static () => OverlapTest.Building(Farm) != null,
        },
        new("a tip", static () => IsOpen(WindowIDs.GAMEPLAY_TIP_WINDOW_ID), static _ => { })
        {
            // The trigger is empty, so the tip must come from the manager alone. Save replaces the
            // stored tip data before the start, and the long wait in Prepare happens before either
            // source of a pair is triggered.
            StartedBy = typeof(GameplayTipsManager),
            Save = static _ => SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData()),
            Prepare = static m => m.Wait(105), // no tips are shown in the first minutes
        },
        new("a hint", static () => Scenes.The<PassingHint>()!.Board.textDialogue.Text.Length > 0,
            static _ => PassingHint.ShowOnce("KnowsHalfPrice", "Hint_HalfPrice"))
        {
            StartedBy = typeof(PassingHint),
            IsNonBlocking = true,
            IsDone = static () => SaveManager.GetPersistentVariable("Tutorial", "KnowsHalfPrice", false),
        },
        new("the greeting of a new day", static () => Scenes.The<DailyGreeting>()!.Board.textDialogue.Text.Length > 0, static _ => { })
        {
            // MinValue means that nobody has been greeted yet. Save writes it, and IsDone waits
            // for any other date. It is also the default of the read, so a missing entry counts as
            // not greeted, too.
            StartedBy = typeof(DailyGreeting),
            IsNonBlocking = true,
            Save = static _ => SaveManager.SetPersistentVariable("User", "GreetedOn", DateTime.MinValue),
            IsDone = static () => SaveManager.GetPersistentVariable("User", "GreetedOn", DateTime.MinValue) != DateTime.MinValue,
        },
        new("the gift of the day", static () => IsOpen(WindowIDs.DAILY_REWARD_WINDOW_ID), static _ => { })
        {
            // New reward data has to be enough to bring up the gift, since the trigger does
            // nothing. Without IsDone the window only has to appear.
            StartedBy = typeof(SnuvelDailyRewardManager),
            Save = static _ => SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData()),
        },
        new("the question for a rating", static () => Scenes.Find<RateMeUI>() != null, static m =>
        {
            // the window for a rating only opens after the device's clock was set back by an hour
            Preferences.Set("RateManager_ShowPrompAfter", -2);
            Preferences.Set("RateManager_IsFirstTimeLaunch", 1);
            (Zelt.RateMe!.StorePage, Zelt.RateMe.SecondsBeforePrompt) = ("https://store.test/game", 0);
            // The focus is lost last, so that the preferences, the store page and the delay of
            // zero are in place when the game comes back.
            m.LoseFocus();
        }) { StartedBy = typeof(RateMeManager) },
        new("the question about two villages", static () => Scenes.Find<CloudDifferenceManager>() != null, static m =>
        {
            // One more coin changes the village on the device, so it differs from a copy that was
            // saved earlier.
            CurrencyManager.Data.AddCoins(1);
            // makes the game believe that the village in the cloud comes from another device
            CloudManager.SaveDate!.SetValue(new DateTime(2026, 4, 1));
            // Coin, date and flag are all set before the download is requested, so its answer
            // meets a village that is already changed.
            CloudManager.Instance.SaveChecked = false;
            CloudManager.Instance.DownloadDataFromCloud();
            m.Wait(0.1f); // waits for the service's answer
        }) { StartedBy = typeof(CloudDataView), Requirement = "the cloud", Prepare = static m => m.SignIn() },
        new("a failed upload", static () => Scenes.Find("Dialog") != null, static m =>
        {
            // The call returns an action that puts the former handler back. Until that action
            // runs, requests to this service are answered with status 502, which makes the upload
            // fail and brings up the dialog.
            var repair =
                ServiceClient.ReplaceBuiltInHandler(GraphClient.Service, static _ => new HttpResponseMessage(HttpStatusCode.BadGateway));
            CloudManager.Instance.UploadLocalSave();
            // The failing handler must stay until the upload has been answered. If the repair came
            // at once, the request could still succeed and no dialog would appear.
            m.Wait(0.2f);
            repair(); // the next upload succeeds
        }) { StartedBy = typeof(CloudDataView), Requirement = "the cloud", Prepare = static m => m.SignIn() },
        new("the player's new clothes", static () => AvatarManager.Instance.Avatar?.Get<Figure>()?.Clip == FigureClips.Greet,
            static _ => AvatarManager.Instance.ShowNewLook())
        {
            StartedBy = typeof(AvatarManager),
            IsNonBlocking = true,
        },
        new("a new hour", static () => ScreenEffectsManager.Instance.overlayImage.Tint.A > 0, static m => m.LoseFocus(hours: 1))
        {
            StartedBy = typeof(SnuvelActivitiesManager),
            IsNonBlocking = true,
        },
        new("the evening", static () => ScreenEffectsManager.Instance.transitionGameobject!.Active, static m => m.LoseFocus(hours: 6))
        {
            StartedBy = typeof(DayNightController),
        },
    ];

    /// <summary>Sources that the player starts, such as a window or a purchase.</summary>
    private static readonly AttentionSource[] _playerStarted =
    [
        CreatePlayerStarted("a moment", static () => IsStoryPlaying("BigFish"), static m => m.Press(OverlapTest.ShowMoment("BigFish"))),
        CreatePlayerStarted("a new house", static () => IsBeingPlaced("tent.rest"), static _ =>
        {
            var (builder, kind) = (PlaceableObjects_Builder.Instance, OverlapTest.BuildingDataOf("tent.rest"));
            // Begin only puts the tent in the player's hand, at the first free place that suits
            // its size and mask; IsDone becomes true when the building stands. The village must
            // have such a place, because the index 0 throws on an empty result.
            builder.Begin(kind, builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask)![0], price: 0);
        }) with { IsDone = static () => OverlapTest.Building("tent.rest") != null },
        CreatePlayerStarted("a new area",
            static () => GridController.Instance.GridAreas.Exists(static a => a.MySaveData.UnlockingState == UnlockingState.UNLOCKING),
            static _ => Areas.UnlockArea(Areas.GetNextAreaToUnlock()!, showTransition: false, null)) with { IsNonBlocking = true },
        CreatePlayerStarted("a film", static () => Scenes.Find<AdService>() is { Screen.Active: true },
            static _ => Zelt.Ads!.ShowVideoAd(static (_, _) => { }, PlacementKeys.StoreFreeCoinsAD)),
        CreatePlayerStarted("a box", static () => IsOpen(WindowIDs.SUITCASE_BFD_WINDOW_ID), static _ =>
            Boxes.BuyClotheBox(Boxes.ClotheBoxesDataDict["ClotheBoxCoins"], noCost: true, 1)),
        CreatePlayerStarted("the back key", static () => IsOpen(WindowIDs.QUIT_GAME_WINDOW_ID), static m => m.GoBack()),
        .. ((string[])
        [
            WindowIDs.BUILDING_STORE_WINDOW_ID, WindowIDs.SCREENSHOT_WINDOW_ID, WindowIDs.MENU_WINDOW_ID, WindowIDs.SETTINGS_WINDOW_ID,
            WindowIDs.CREDITS_WINDOW_ID, WindowIDs.SAFECODES_WINDOW_ID, WindowIDs.LANGUAGES_WINDOW_ID, WindowIDs.GEM_STORE_WINDOW_ID,
            WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, WindowIDs.SAFEBOX_WINDOW_ID, WindowIDs.CONSTELLATIONS_WINDOW_ID,
            WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID, WindowIDs.CHANGE_NAME_WINDOW_ID, WindowIDs.DAILY_TASKS_WINDOW_ID,
            WindowIDs.RESOURCE_UPGRADE_WINDOW_ID, WindowIDs.EXPAND_FOREST_WINDOW_ID, WindowIDs.CLOTHES_SUITCASE_WINDOW_ID,
            AccountWindow.Id, HelpWindow.Id, PrivacyWindow.Id,
        ]).Select(static id =>
            CreatePlayerStarted("the window " + id, () => IsOpen(id), _ => OverlapTest.Menu.ShowWindow(id, hideOtherWindows: true)) with
            {
                IsPlainWindow = true,
                // Another source opens the same window. Sources with the same requirement aren't tested together.
                Requirement = id switch
                {
                    WindowIDs.DAILY_TASKS_WINDOW_ID => BuildingIds.NoticeBoard,
                    WindowIDs.RESOURCE_UPGRADE_WINDOW_ID => BuildingIds.ToolShed,
                    AccountWindow.Id => "the cloud", // the question about two villages opens the account window, too
                    _ => "",
                },
            }),
    ];

    /// <summary>
    /// Positions matter, because Pairs derives the pause from the sum of both indexes: 1 and 2 give
    /// 3 % 3 = 0 and start in the same frame, 0 and 1 give 0.6, 0 and 2 give 1.2. Swapping the two
    /// keeps the pause. A source inserted in the middle changes the pauses of its later neighbours'
    /// pairs.
    /// </summary>
    internal static IReadOnlyList<AttentionSource> All { get; } = [.. _selfStarted, .. _playerStarted];

    /// <summary>All pairs, in both orders. Two thirds of them have a pause in between; the others start in the same frame.</summary>
    internal static IEnumerable<(AttentionSource First, AttentionSource Second, float Pause)> Pairs =>
        from first in All.Index()
        from second in All.Index()
        where first.Index != second.Index && (!first.Item.IsPlainWindow || !second.Item.IsPlainWindow)
            && (first.Item.Requirement.Length == 0 || first.Item.Requirement != second.Item.Requirement)
        select (first.Item, second.Item, (first.Index + second.Index) % 3 * 0.6f);

    /// <summary>
    /// Looked up at each use instead of being stored, so the static lists, which are built once,
    /// don't hold on to the controller of one village.
    /// </summary>
    private static GridAreas_StateController Areas => GridAreas_StateController.Instance;

    private static StoreClothesController Boxes => StoreClothesController.Instance;

    /// <summary>
    /// The probes call this again and again while a test runs, so it must only ask the menu and
    /// change nothing.
    /// </summary>
    private static bool IsOpen(string window) => OverlapTest.Menu.IsWindowShowing(window);

    /// <summary>
    /// Compares only the beginning of the flowchart's name, with case. A short name therefore
    /// matches longer ones as well: "UpgradeResource" is also found while
    /// "UpgradeResourceFirstDialogue" plays. The answer is false when no block is executing.
    /// </summary>
    private static bool IsStoryPlaying(string story) =>
        Block.AllExecuting.Any(b => b.Flowchart.Owner.Name.StartsWith(story, StringComparison.Ordinal));

    /// <summary>Whether the player is choosing the place of this building.</summary>
    private static bool IsBeingPlaced(string building) => PlaceableObjects_Builder.Instance.PlacingObject?.MySaveData.DataId == building;

    /// <summary>
    /// Builds a source whose trigger may be called repeatedly. The result is a record, so entries
    /// add what is special about them by using "with", which leaves the wrapped trigger as it is.
    /// </summary>
    private static AttentionSource CreatePlayerStarted(string name, Func<bool> isThere, Action<OverlapTest> call) =>
        new(name, isThere, m =>
        {
            // A player can't start anything while the display is out of reach, so the attempt is
            // skipped. Nothing is lost by that: the test calls the trigger again until the source
            // has appeared.
            if (OverlapTest.IsHudInReach) call(m);
        })
        { IsPlayerStarted = true };

    /// <summary>Creates the tutorial that starts as soon as a building stands.</summary>
    private static AttentionSource CreateTutorial(string building, string flag, params TutorialKeys[] steps) =>
        new("the tutorial of " + building,
        () => steps.Any(k => TutorialManager.Triggered(k) && (IsStoryPlaying(k.ToString()) || OverlapTest.IsHighlighted(building))),
        _ => OverlapTest.PlaceBuilding(building))
        {
            // The trigger places the building, and TutorialStep has to notice it. The probe wants
            // a triggered step and also something to see, either its story or the highlighted
            // building, because a step stays insufficient evidence on its own.
            StartedBy = typeof(TutorialStep),
            Requirement = building,
            Save = _ =>
            {
                // IsDone reads this same flag. If the saved village already had it set, the
                // tutorial would count as completed before it had begun.
                SaveManager.SetPersistentVariable("Tutorial", flag, false);
                // The probe asks whether steps were triggered, so each step of this tutorial is
                // reset along with the flag. A new step must be passed to this method, or it is
                // neither reset nor recognised.
                foreach (var step in steps) TutorialManager.Reset(step);
            },
            IsDone = () => SaveManager.GetPersistentVariable("Tutorial", flag, false),
        };
}
