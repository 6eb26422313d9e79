/*
 * Checks how daily tasks are chosen, completed, paid, saved and shown on the board. The tasks
 * exist only once the special building stands, so the tests place it first, then add progress and
 * pass days with RestartLater, which moves the clock between two sessions. Some tests replace the
 * task data with a version that also contains HummingTask, to show that a new kind of task needs
 * no further support. Two tests look at the loading itself: EagerDeveloper sends console commands
 * during it, and a failing resource interrupts it.
 */
namespace Fernhallow.Tests;

public sealed class DailyTaskTests : VillageGame
{
    private static SnuvelDailyTaskManager Tasks => SnuvelDailyTaskManager.Instance;

    /// <summary>
    /// State of the first task, followed by the states of the other tasks. If several of the other tasks have the same state, it is listed
    /// once.
    /// </summary>
    private static string States =>
        string.Join(" ", Tasks.TasksForToday.Skip(1).Select(static t => t.Status).Distinct().Prepend(Tasks.TasksForToday[0].Status));

    private void RestartLater(double hours = 24)
    {
        // The clock moves before the game starts again, so the tasks meet the new time while they
        // load. A full day passes six in the morning whatever the hour is, while the single hour
        // used below stays within the same day.
        Restart(before: () => Game.Clock.Advance(TimeSpan.FromHours(hours)));
        Game.Run(1);
    }

    [Fact]
    public void The_first_task_is_complete_at_once_and_three_new_tasks_come_every_morning()
    {
        Assert.Empty(Tasks.TasksForToday);
        PlaceBuilding("dailytasks.specialbuilding");
        Game.Run(1);
        // On the first day the board holds the whole Tutorials list of the table instead of the
        // usual three tasks, and the first of them is ready without any progress from the player.
        Assert.Equal(("ReadyToClaim InProgress", TableFile.Read("daily-tasks").Count(static r => r.Text("kind") == "Tutorials")),
            (States, Tasks.TasksForToday.Count));
        var board = Show<DailyTaskUI>(WindowIDs.DAILY_TASKS_WINDOW_ID);
        Game.SaveScreenshot("board-1");
        // The expected sum is fixed before the two clicks, so a second payment for the same task
        // would show.
        var coins = Money.Coins + Tasks.TasksForToday[0].Reward.amount;
        board._TaskContainers[0]._CollectButton.Click();
        board._TaskContainers[0]._CollectButton.Click();
        Assert.Equal((coins, "Completed InProgress"), (Money.Coins, States));
        Game.Step();
        Assert.NotEmpty(Scenes.FindAll<ParticleUI>()); // the button of the note has disappeared, but its coins still have to fly
        Assert.False(board._FinalContainer._CollectButton.Interactable);
        Menu.GoBack();
        Game.RunUntil(static () => Scenes.Find<BackgroundCropBehavior>() != null);
        Scenes.Find<BackgroundCropBehavior>()!.OnTap();
        Restart();
        Game.Run(1);
        // The tapped crop counts as one step. The restart stays on the same day, so both this step
        // and the collected first task must come back from the save.
        Assert.Equal(("Completed InProgress", 1),
            (States, Tasks.TasksForToday.Single(static t => t.ID == "daily.first.collect").CurrentProgress));
        board = Show<DailyTaskUI>(WindowIDs.DAILY_TASKS_WINDOW_ID);
        Game.SaveScreenshot("board-first-day");
        Assert.Distinct(Tasks.TasksForToday.Select(static t => t.IconTask));
        foreach (var task in Tasks.TasksForToday) task.AddProgress(task.RequireAmountToComplete);
        Game.Run(0.1f);
        Game.SaveScreenshot("board-ready");
        foreach (var note in board._TaskContainers) note._CollectButton.Click();
        board._FinalContainer._CollectButton.Click();
        board._FinalContainer._CollectButton.Click();
        Assert.Equal((true, new DateTime(2026, 5, 2, 6, 0, 0)), (Tasks.HasClaimedDailyReward, Tasks.EndTime));
        Assert.InRange(Money.Gems, 0, 6);
        Assert.False(board._FinalContainer.Gift.Active); // the gift has been taken

        RestartLater();
        // States removes duplicates before it puts the first task in front. InProgress twice
        // therefore means that the first task and all the others are in progress.
        Assert.Equal(("InProgress InProgress", 3), (States, Tasks.TasksForToday.Count));
        Assert.False(Tasks.HasClaimedDailyReward);
        Tasks.TasksForToday[0].AddProgress(Tasks.TasksForToday[0].RequireAmountToComplete);
        Tasks.TasksForToday[1].AddProgress(1);
        var ids = Tasks.TasksForToday.Select(static t => t.ID).ToArray();
        RestartLater(1);
        Assert.Equal(ids, Tasks.TasksForToday.Select(static t => t.ID));
        Assert.Equal((TasksStatus.ReadyToClaim, 1), (Tasks.TasksForToday[0].Status, Tasks.TasksForToday[1].CurrentProgress));
        board = Show<DailyTaskUI>(WindowIDs.DAILY_TASKS_WINDOW_ID);
        board._TaskContainers[0]._CollectButton.Click();
        Game.Run(0.5f);
        Game.SaveScreenshot("board-2");
        DevCommands.Run("tasks"); // this command completes all tasks while the board is open
        // One note was collected by hand and the command finishes the rest, so the open board has
        // to refresh itself to reach 3/3.
        Assert.Equal(("3/3", true), (board._FinalContainer._ProgressText.Text, board._FinalContainer._CollectButton.Interactable));
        RestartLater();
        Assert.Equal(("InProgress InProgress", 3), (States, Tasks.TasksForToday.Count));
        Assert.All(Tasks.TasksForToday, static t => Assert.Equal(0, t.CurrentProgress));
    }

    [Fact]
    public void A_completed_task_stays_complete_when_a_larger_village_requires_more()
    {
        PlaceBuilding("dailytasks.specialbuilding");
        Game.Run(1);
        foreach (var task in Tasks.TasksForToday) task.SetCompleted();
        Tasks.ClaimFinalReward();
        // The tasks differ from day to day, so days pass until daily.work is among them.
        do RestartLater();
        while (!Tasks.TasksForToday.Exists(static t => t.ID == "daily.work"));
        var requiredBefore = Work().RequireAmountToComplete;
        Work().AddProgress(requiredBefore);
        Work().ClaimReward();
        // The clock stands still here, so the day keeps its tasks while the village grows. The
        // required amount is calculated again for the larger village, which is what could reopen a
        // task that is already paid.
        Restart(before: static () => SavedVillage.Write(SavedVillage.NeighbourCount, "dailytasks.specialbuilding"));
        Game.Run(1);
        var done = Work();
        Assert.True(done.RequireAmountToComplete > requiredBefore);
        var board = Show<DailyTaskUI>(WindowIDs.DAILY_TASKS_WINDOW_ID);
        var note = board._TaskContainers.Single(n => n.TaskData == done);
        // The note must show the new amount on both sides. If the requirement rose from 5 to 8, it
        // reads 8/8 and not 5/8.
        Assert.Equal((true, $"{done.RequireAmountToComplete}/{done.RequireAmountToComplete}"),
            (note._IconState.Active, note._TaskProgress.Text));
        Assert.Equal(TimeUtils.GetTimeLeftText(TimeSpan.FromSeconds((int)Tasks.RemainingTime)), board._RemainingTimeText.Text);

        // Looks the task up again at each call, because a restart can replace the task objects.
        static DailyTaskItemData Work() => Tasks.TasksForToday.Single(static t => t.ID == "daily.work");
    }

    [Fact]
    public void Every_kind_of_task_appears_but_clothes_tasks_need_a_clothes_store()
    {
        PlaceBuilding("dailytasks.specialbuilding");
        Game.Run(1);
        foreach (var task in Tasks.TasksForToday) task.SetCompleted();
        Tasks.ClaimFinalReward();
        Resources.Register(DailyTasksData.Path, static () => new DailyTasksData
        {
            TypeDailyTasks = [.. DailyTasksData.Read().TypeDailyTasks, new("Humming", null, [new HummingTask { ID = "daily.hum" }])],
        });
        // Twenty days is the limit, so if the new kind is never drawn the test ends at the next
        // assert instead of running on.
        for (var day = 0; day < 20 && !Tasks.TasksForToday.Exists(static t => t is HummingTask); day++) RestartLater();
        Assert.Contains(Tasks.TasksForToday, static t => t is HummingTask);
        // Tutorials belong to the first day, and this village has no clothes store, so both kinds
        // are left out of the expected list. The comparison also covers the order of the kinds.
        Assert.Equal(
            DailyTasksData.Read().TypeDailyTasks.Select(static t => t.type).Except(["Tutorials", "ChangeClothes"]).Append("Humming"),
            Tasks.UnlockedItemTasks.Select(static t => Tasks.GetTypeByDailyTask(t)!.type).Distinct());
    }

    [Fact]
    public void On_a_day_with_more_tasks_each_task_has_a_note_and_the_gift_can_be_claimed()
    {
        var taskCount = DailyTasksData.Read().MostTasks + 1;
        // The limit applies to ordinary days. The first day uses the tutorial list, so that list
        // gets an additional task too, and both days of the loop end up with one task more than
        // the data normally allows.
        Resources.Register(DailyTasksData.Path, () => new DailyTasksData
        {
            MaxDailyTasks = taskCount,
            TypeDailyTasks = [.. DailyTasksData.Read().TypeDailyTasks.Select(static k => k.type != SnuvelDailyTaskTypes.TUTORIAL_TASKS ? k
                : k with { DailyTaskItemsData = [.. k.DailyTaskItemsData, new HummingTask { ID = "daily.hum" }] })],
        });
        Restart();
        PlaceBuilding("dailytasks.specialbuilding");
        foreach (var day in (string[])["first", "second"])
        {
            Game.Run(1);
            var board = Show<DailyTaskUI>(WindowIDs.DAILY_TASKS_WINDOW_ID);
            foreach (var task in Tasks.TasksForToday) task.AddProgress(task.RequireAmountToComplete);
            Game.Run(0.5f);
            Game.SaveScreenshot($"board-{day}-with-more");
            foreach (var note in board._TaskContainers) Tap(note._CollectButton);
            Assert.Equal((taskCount, $"{taskCount}/{taskCount}"), (board._TaskContainers.Count, board._FinalContainer._ProgressText.Text));
            Tap(board._FinalContainer._CollectButton);
            Assert.True(Tasks.HasClaimedDailyReward);
            RestartLater();
        }

        // Taps the screen at the middle of the button instead of calling Click, so a note that
        // lies outside the screen or under something else fails the test.
        void Tap(Button button)
        {
            Game.Tap(button.Owner.Transform.ToScreen(button.Owner.Transform.Bounds.Center));
            Game.Run(0.7f);
        }
    }

    [Fact]
    public void Console_commands_do_nothing_while_the_village_loads()
    {
        PlaceBuilding("dailytasks.specialbuilding");
        Game.Run(1);
        var (states, answers) = (States, new HashSet<string>());
        // The console object is created before the scenes load and survives their change, so its
        // commands also run in the frames in which no village exists yet.
        Restart(before: () => Game.Spawn(new SceneObject("console") { Components = { new EagerDeveloper { Answers = answers } } })
            .KeepAcrossScenes());
        Game.Run(1);
        // The set merges equal answers. A single entry proves that each command in each of those
        // frames got this answer, and that at least one command ran.
        Assert.Equal(["The village isn't loaded."], answers);
        Assert.Equal(states, States);
    }

    [Fact]
    public void If_loading_the_village_fails_the_cause_is_reported()
    {
        const string reason = "There are no daily tasks of the kind \"Humming\".";
        Game.Expect(reason);
        // The data fails while the village loads, so loading doesn't finish and the restart runs
        // into its time limit. The exception has to name the cause, not just the elapsed time.
        var timeout = Assert.Throws<TimeoutException>(() =>
            Restart(before: static () => Resources.Register(DailyTasksData.Path, static () => throw new InvalidDataException(reason))));
        Assert.Contains(reason, timeout.Message);
    }

    /// <summary>Runs console commands in each frame until the village is loaded.</summary>
    private sealed class EagerDeveloper : Component
    {
        internal required HashSet<string> Answers { get; init; }

        protected override void OnFrame()
        {
            // The pattern doesn't match while the manager is missing or still loading, so the
            // commands run in both cases.
            if (Scenes.The<FernhallowGameManager>() is { FinishedLoading: true }) return;
            foreach (var command in (string[])["buildings", "gift", "tasks", "moment", "guide"]) Answers.Add(DevCommands.Run(command));
        }
    }

    /// <summary>
    /// Its amount and reward ignore the balance index, so the size of the village has no influence
    /// on the tests that use it.
    /// </summary>
    private sealed class HummingTask : DailyTaskItemData
    {
        public override int CalculateRequiredAmount(int balanceIndex) => 3;

        public override TaskReward CalculateReward(int balanceIndex) => new(TaskRewardType.Coins, 10);
    }
}
