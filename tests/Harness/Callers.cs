/*
 * Gathers whoever may claim the player's attention and works out which two of them meet. A Caller
 * holds a question, whether it is there now, and an action that calls it; Save, Prepare and IsDone
 * add what it needs in the saved village, steps in the running one and the test for its end. Wish
 * and Lesson build those that follow a pattern. Pairs draws ordered pairs from All and gives each
 * a pause. All copies _own and _wished when the class is initialised, from top to bottom, so it
 * must stay below them.
 */
using System.Net;

namespace Fernhallow.Tests;

/// <summary>All that want the player's attention, a line each. <see cref="Meeting"/> lets each of them meet each.</summary>
internal static class Callers
{
    /// <summary>
    /// Shared by a lesson and the guided purchase. Both put it into Needs, so Pairs never lets
    /// these two meet over the same farm.
    /// </summary>
    private const string Farm = BuildingIds.CarrotFarm;

    /// <summary>The last neighbour of all: its story has pauses.</summary>
    internal static readonly Caller Newcomer =
        new("a newcomer", static () => IsOpen(WindowIDs.CHARACTER_BFD_WINDOW_ID) || IsTold("character.quill"), static m =>
            m.Press(Meeting.Building("postoffice.building")!.BuildingUIController!._CharacterToGiveIcon!))
        {
            // Save adds the post office whose icon the action presses; without that building the
            // lookup would return null and the press would fail. IsDone wants the neighbour to
            // exist and to have left the state None.
            By = typeof(NewCharacterIntroduction),
            IsWished = true,
            LastWords = "TALK_CHARACTER_QUILL_9",
            Save = static v => v.Add("postoffice.building", CharacterState.None),
            IsDone = static () => Meeting.Neighbour("character.quill") is { } quill
                && quill.State != CharacterState.None,
        };

    /// <summary>Whoever begins by itself.</summary>
    private static readonly Caller[] _own =
    [
        Newcomer,
        new("a neighbour's wish", static () => IsTold("BuildStylesStore") || IsHeld("styles.store.site"), static m =>
            m.Press(Meeting.Neighbour("character.scout")!.Owner))
        {
            // The caller is there in two stretches: while its story is told, and while the site is
            // in the player's hand. Without the second, it would seem gone although a place still
            // has to be chosen. It is done when the site stands.
            IsWished = true,
            Save = static v => v.Add("lumberjack.building", CharacterState.BuildStyleStore),
            IsDone = static () => Meeting.Building("styles.store.site") != null,
        },
        new("a finished site", static () => IsTold("clothes.store.site"),
            static m => m.Press(Meeting.Building("clothes.store.site")?.Owner))
        {
            // The saved village gets the site, but Needs and IsDone name the store that replaces
            // it. The lesson of the clothes store puts up this same store, and the shared need
            // keeps the two apart.
            By = typeof(StoryMode),
            IsWished = true,
            Needs = BuildingIds.ClothesStore,
            Save = static v => v.Add("clothes.store.site"),
            IsDone = static () => Meeting.Building(BuildingIds.ClothesStore) != null,
        },
        Lesson(BuildingIds.ClothesStore, "hasFinishedClothingTutorial",
            TutorialKeys.ClickClothingBuilding, TutorialKeys.DressRoza, TutorialKeys.CatDialogue),
        Lesson(BuildingIds.NoticeBoard, "hasFinishedDailyTasksTutorial",
            TutorialKeys.ClickDailyTasksBuilding, TutorialKeys.ClaimTutorialDailyTask),
        Lesson(BuildingIds.ToolShed, "hasFinishedResourceUpgradeTutorial", TutorialKeys.UpgradeResourceFirstDialogue,
            TutorialKeys.ClickResourceUpgradeBuilding, TutorialKeys.UpgradeResource, TutorialKeys.UpgradeResourceFinalDialogue),
        Lesson(Farm, "hasFinishedCarrotBuildingTutorial", TutorialKeys.CarrotBuildingDialogue),
        new("the guided purchase",
            static () => BuildingsTutorialsSnuvel.Instance!.CurrentStep != null && !IsOpen(WindowIDs.BUILDING_STORE_WINDOW_ID),
            static _ => CurrencyManager.Data.AddCoins(Meeting.Kind(Farm).Price))
        {
            // The action merely hands out the price of the farm; the rest is up to
            // BuildingsTutorialsSnuvel. An open building store hides this caller from its own
            // question, even when a step is current.
            By = typeof(BuildingsTutorialsSnuvel),
            Needs = Farm,
            IsDone = static () => Meeting.Building(Farm) != null,
        },
        new("a tip", static () => IsOpen(WindowIDs.GAMEPLAY_TIP_WINDOW_ID), static _ => { })
        {
            // Nothing is done to call the tip. New data in the save and the wait during
            // preparation have to suffice, and the wait is over before the meeting begins.
            By = typeof(GameplayTipsManager),
            Save = static _ => SaveManager.SetPersistentVariable("User", "GameplayTipsData", new GameplayTipsSaveData()),
            Prepare = static m => m.Wait(105), // nobody is told anything before
        },
        new("a hint in passing", static () => Scenes.The<PassingHint>()!.Board.textDialogue.Text.Length > 0,
            static _ => PassingHint.Tell("KnowsHalfPrice", "Hint_HalfPrice"))
        {
            By = typeof(PassingHint),
            IsPassing = true,
            IsDone = static () => SaveManager.GetPersistentVariable("Tutorial", "KnowsHalfPrice", false),
        },
        new("the greeting of a new day", static () => Scenes.The<GoodMorning>()!.Board.textDialogue.Text.Length > 0, static _ => { })
        {
            // The same date serves as mark and default: written by Save, it says that no greeting
            // has taken place, and a missing entry reads the same. Any other stored date ends the
            // wait of IsDone.
            By = typeof(GoodMorning),
            IsPassing = true,
            Save = static _ => SaveManager.SetPersistentVariable("User", "GreetedOn", DateTime.MinValue),
            IsDone = static () => SaveManager.GetPersistentVariable("User", "GreetedOn", DateTime.MinValue) != DateTime.MinValue,
        },
        new("the gift of the day", static () => IsOpen(WindowIDs.DAILY_REWARD_WINDOW_ID), static _ => { })
        {
            // As the action is empty, the new reward data alone must make the window open after
            // the start.
            By = typeof(SnuvelDailyRewardManager),
            Save = static _ => SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData()),
        },
        new("the question for a rating", static () => Scenes.Find<RateMeUI>() != null, static m =>
        {
            Preferences.Set("RateManager_ShowPrompAfter", -2); // it waits for a clock that was set back an hour
            Preferences.Set("RateManager_IsFirstTimeLaunch", 1);
            (Zelt.RateMe!.StorePage, Zelt.RateMe.Restraint) = ("https://store.test/game", 0);
            // Looking away has to be the last step, since the values above must already hold when
            // the player looks back.
            m.LookAway();
        }) { By = typeof(RateMeManager) },
        new("two villages", static () => Scenes.Find<CloudDifferenceManager>() != null, static m =>
        {
            // The coin makes the village here differ from a copy stored before.
            CurrencyManager.Data.AddCoins(1);
            CloudManager.SaveDate!.SetValue(new DateTime(2026, 4, 1)); // as if it had come from another device
            // Lowered before the download starts, together with the changed coin and date, so that
            // the answer finds all three as they should be for the question.
            CloudManager.Instance.SaveChecked = false;
            CloudManager.Instance.DownloadDataFromCloud();
            m.Wait(0.1f); // the answer is on its way
        }) { By = typeof(CloudDataView), Needs = "the cloud", Prepare = static m => m.SignIn() },
        new("a lost copy", static () => Scenes.Find("Dialog") != null, static m =>
        {
            // Requests to this service get status 502 until the returned action is called. Keep
            // the result: it is what ends the failures.
            var repair = ServicePipe.AnswerMeanwhile(GraphClient.Service, static _ => new HttpResponseMessage(HttpStatusCode.BadGateway));
            CloudManager.Instance.UploadLocalSave();
            // Leaves the upload time to fail. With the repair directly behind the upload, the
            // request might be answered normally, and the dialog would stay away.
            m.Wait(0.2f);
            repair(); // the next one arrives
        }) { By = typeof(CloudDataView), Needs = "the cloud", Prepare = static m => m.SignIn() },
        new("the player's new clothes", static () => AvatarManager.Instance.Avatar?.Get<Figure>()?.Clip == FigureClips.Greet,
            static _ => AvatarManager.Instance.ShowNewLook())
        {
            By = typeof(AvatarManager),
            IsPassing = true,
        },
        new("a new hour", static () => ScreenEffectsManager.Instance.overlayImage.Tint.A > 0, static m => m.LookAway(hours: 1))
        {
            By = typeof(SnuvelActivitiesManager),
            IsPassing = true,
        },
        new("the evening", static () => ScreenEffectsManager.Instance.transitionGameobject!.Active, static m => m.LookAway(hours: 6))
        {
            By = typeof(DayNightController),
        },
    ];

    /// <summary>What the player does between them.</summary>
    private static readonly Caller[] _wished =
    [
        Wish("a moment", static () => IsTold("BigFish"), static m => m.Press(Meeting.Moment("BigFish"))),
        Wish("a new house", static () => IsHeld("tent.rest"), static _ =>
        {
            var (builder, kind) = (PlaceableObjects_Builder.Instance, Meeting.Kind("tent.rest"));
            // Uses the first free place for the tent's size and mask, and a price of 0, so the
            // player's coins don't matter. There must be at least one such place. The tent is only
            // held after this call; the meeting is over for it when it stands.
            builder.Begin(kind, builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask)![0], price: 0);
        }) with { IsDone = static () => Meeting.Building("tent.rest") != null },
        Wish("a new area",
            static () => GridController.Instance.GridAreas.Exists(static a => a.MySaveData.UnlockingState == UnlockingState.UNLOCKING),
            static _ => Areas.UnlockArea(Areas.GetNextAreaToUnlock()!, showTransition: false, null)) with { IsPassing = true },
        Wish("a film", static () => Scenes.Find<FilmService>() is { Screen.Active: true },
            static _ => Zelt.Ads!.ShowVideoAd(static (_, _) => { }, PlacementKeys.StoreFreeCoinsAD)),
        Wish("a box", static () => IsOpen(WindowIDs.SUITCASE_BFD_WINDOW_ID), static _ =>
            Boxes.BuyClotheBox(Boxes.ClotheBoxesDataDict["ClotheBoxCoins"], noCost: true, 1)),
        Wish("the back key", static () => IsOpen(WindowIDs.QUIT_GAME_WINDOW_ID), static m => m.GoBack()),
        .. ((string[])
        [
            WindowIDs.BUILDING_STORE_WINDOW_ID, WindowIDs.SCREENSHOT_WINDOW_ID, WindowIDs.MENU_WINDOW_ID, WindowIDs.SETTINGS_WINDOW_ID,
            WindowIDs.CREDITS_WINDOW_ID, WindowIDs.SAFECODES_WINDOW_ID, WindowIDs.LANGUAGES_WINDOW_ID, WindowIDs.GEM_STORE_WINDOW_ID,
            WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, WindowIDs.SAFEBOX_WINDOW_ID, WindowIDs.CONSTELLATIONS_WINDOW_ID,
            WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID, WindowIDs.CHANGE_NAME_WINDOW_ID, WindowIDs.DAILY_TASKS_WINDOW_ID,
            WindowIDs.RESOURCE_UPGRADE_WINDOW_ID, WindowIDs.EXPAND_FOREST_WINDOW_ID, WindowIDs.CLOTHES_SUITCASE_WINDOW_ID,
            AccountWindow.Id, HelpWindow.Id, PrivacyWindow.Id,
        ]).Select(static id =>
            Wish("the window " + id, () => IsOpen(id), _ => Meeting.Menu.ShowWindow(id, hideOtherWindows: true)) with
            {
                IsPlain = true,
                Needs = id switch // a lesson leads into it
                {
                    WindowIDs.DAILY_TASKS_WINDOW_ID => BuildingIds.NoticeBoard,
                    WindowIDs.RESOURCE_UPGRADE_WINDOW_ID => BuildingIds.ToolShed,
                    AccountWindow.Id => "the cloud", // whoever looks there waits for what the cloud has to ask
                    _ => "",
                },
            }),
    ];

    /// <summary>
    /// The order decides the pauses in Pairs. For the indexes 4 and 5 the sum 9 leaves no
    /// remainder, so both begin in the same frame; 4 and 6 give 10 % 3 = 1 and 0.6, 4 and 7 give
    /// 1.2. An empty Needs never excludes a pair, while two equal ones do.
    /// </summary>
    internal static IReadOnlyList<Caller> All { get; } = [.. _own, .. _wished];

    /// <summary>Each with each, one after the other or in the same frame.</summary>
    internal static IEnumerable<(Caller First, Caller Second, float Pause)> Pairs =>
        from first in All.Index()
        from second in All.Index()
        where first.Index != second.Index && (!first.Item.IsPlain || !second.Item.IsPlain)
            && (first.Item.Needs.Length == 0 || first.Item.Needs != second.Item.Needs)
        select (first.Item, second.Item, (first.Index + second.Index) % 3 * 0.6f);

    /// <summary>
    /// A property and not a field: the lists live as long as the class, and their actions should
    /// reach the controller that is current when they run.
    /// </summary>
    private static GridAreas_StateController Areas => GridAreas_StateController.Instance;

    private static StoreClothesController Boxes => StoreClothesController.Instance;

    private static bool IsOpen(string window) => Meeting.Menu.IsWindowShowing(window);

    /// <summary>
    /// The story's name only has to begin the name of the flowchart's owner, and case counts.
    /// "ClickClothingBuilding" would thus also match a longer name with that beginning. Without an
    /// executing block the answer is false.
    /// </summary>
    private static bool IsTold(string story) =>
        Block.AllExecuting.Any(b => b.Flowchart.Owner.Name.StartsWith(story, StringComparison.Ordinal));

    /// <summary>In the player's hand.</summary>
    private static bool IsHeld(string building) => PlaceableObjects_Builder.Instance.PlacingObject?.MySaveData.DataId == building;

    /// <summary>
    /// Marks the caller as wished and guards its action. Further properties are added with "with",
    /// which copies the record and keeps the guard.
    /// </summary>
    private static Caller Wish(string name, Func<bool> isThere, Action<Meeting> call) =>
        new(name, isThere, m =>
        {
            // Does nothing while the player can't reach the display, for instance behind something
            // that covers it. One call of the action is therefore no proof that the caller has
            // begun; its question has to be asked.
            if (Meeting.IsHudInReach) call(m);
        })
        { IsWished = true };

    /// <summary>A building that explains itself as soon as it stands.</summary>
    private static Caller Lesson(string building, string flag, params TutorialKeys[] steps) => new("the lesson of " + building,
        () => steps.Any(k => TutorialManager.Triggered(k) && (IsTold(k.ToString()) || Meeting.IsShowing(building))),
        _ => Meeting.PutUp(building))
    {
        // Putting up the building is all the action does. A lesson is there when one of its steps
        // has been triggered and either that step's story is told or the building is being shown;
        // being triggered isn't enough, since nothing need be visible then.
        By = typeof(TutorialStep),
        Needs = building,
        Save = _ =>
        {
            // Clears the flag that IsDone reads. Left set, it would report the lesson as finished
            // before the building stands.
            SaveManager.SetPersistentVariable("Tutorial", flag, false);
            // The question looks at these steps as well, so one that was triggered earlier must
            // not carry over into the meeting. Steps that aren't passed in stay untouched.
            foreach (var step in steps) TutorialManager.Reset(step);
        },
        IsDone = () => SaveManager.GetPersistentVariable("Tutorial", flag, false),
    };
}
