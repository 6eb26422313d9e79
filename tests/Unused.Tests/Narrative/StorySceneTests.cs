/*
 * Tests how the story scene chooses, keeps and replaces its activities, how a dialogue places
 * actors, and how a block of random numbers is repeated. The constructor loads the stage through
 * LoadStage(), and the tests move between scenes with ChangeScene(), which waits for the
 * transition. Most results are read from ActivityIds. The game clock starts at a fixed time,
 * because the choice of activities depends on the hour.
 */
using WaitActivity = Fernhallow.NSceneController.RuntimeData.OverwrittenWaitActivity;

namespace Fernhallow.Tests;

public sealed class StorySceneTests : IDisposable
{
    private readonly HeadlessGame _game = new(at: "2026-05-01 12:05");

    public StorySceneTests() => LoadStage();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Keeps the order of the controllers, so the tests can also check which activity comes first.
    /// </summary>
    private static string ActivityIds =>
        string.Join(' ', NSceneManager.CurrentScene!.GeneratedActivityControllers.Select(static c => c.Id));

    /// <summary>
    /// Also called after a restart, which needs the registrations and the scene again.
    /// </summary>
    private void LoadStage()
    {
        GameSetup.Register();
        UnusedSetup.Register();
        Scenes.SetStartScene(StoryStage.Name); // the usual start scene would clear the save, because this is a new game
        Scenes.Load(StoryStage.Name);
        _game.Run(0.1f);
    }

    /// <summary>
    /// Without called ids it passes null rather than an empty list, which means that no activity is
    /// requested.
    /// </summary>
    private void ChangeScene(int scene, params int[] called)
    {
        NSceneManager.ChangeToScene(scene, called.Length > 0 ? called : null);
        _game.Run(1); // waits until the transition has ended
    }

    [Fact]
    public void A_scene_keeps_its_activities_when_it_is_entered_again_within_an_hour()
    {
        ChangeScene(1);
        var seen = new HashSet<string>();
        for (var i = 0; i < 8; i++)
        {
            if (i > 0) NSceneManager.ReloadCurrentScene(); // chooses new activities, which the scene has to keep from now on
            _game.Run(1);
            // Remembers the choice, leaves for scene 2 and comes back. The ids must be the same
            // and in the same order.
            var activities = ActivityIds;
            seen.Add(activities);
            ChangeScene(2);
            // The thousands of an id give its scene, so 2003 / 1000 = 2 belongs to scene 2.
            Assert.All(NSceneManager.CurrentScene!.GeneratedActivityControllers, static c => Assert.Equal(2, c.Id / 1000));
            ChangeScene(1);
            Assert.Equal(activities, ActivityIds);
        }
        // Proves that the reloads really choose anew. If the choice never changed, the comparisons
        // above would prove nothing.
        Assert.True(seen.Count > 2);
        Assert.Single(Scenes.FindAll<NSceneController>());
        var last = ActivityIds;
        _game.Restart();
        LoadStage();
        ChangeScene(1);

        Assert.Equal(last, ActivityIds); // the activities stay the same after a restart
        var seed = NSceneController.RuntimeData.GenerationSeed;
        // Less than an hour has passed since 12:05, but a new clock hour has begun, and that is
        // enough for new activities.
        _game.Clock.JumpTo("2026-05-01 13:00:00");
        Assert.True(NGameManager.CheckForSceneReload());
        _game.Run(1);
        Assert.NotEqual(seed, NSceneController.RuntimeData.GenerationSeed);
    }

    [Fact]
    public void Requested_activities_come_before_all_others_in_a_scene()
    {
        // The order of the request counts: 1004 comes first and also gets the focus, although its
        // id is higher.
        ChangeScene(1, 1004, 1003);
        Assert.StartsWith("1004 1003", ActivityIds);
        Assert.Equal(1004, NSceneManager.CurrentScene!.FocusedActivity!.Id);
        var maple = NSceneManager.CurrentScene.GetGeneratedActivityControllerById(1003)!;
        // Adds the activities at the end of the running scene. When the scene is entered again,
        // they move to the front.
        NSceneManager.CurrentScene.LoadActivitiesWithoutReload([1003, 1002]);
        _game.Run(1);
        Assert.True(maple.Destroyed); // the old instance was replaced by a new one
        Assert.EndsWith("1003 1002", ActivityIds);
        ChangeScene(2);
        ChangeScene(1);
        Assert.StartsWith("1003 1002", ActivityIds);
    }

    [Fact]
    public void A_wait_activity_excludes_all_other_activities_from_its_scene_until_it_ends()
    {
        _game.Expect("doesn't has AppearMode set to OnlyShowThis");
        // An activity that isn't set to OnlyShowThis is refused with a logged message, and nothing
        // is overwritten.
        Assert.False(WaitActivity.Overwrite(1001, TimeSpan.FromHours(1)));
        Assert.True(WaitActivity.Overwrite(1005, TimeSpan.FromHours(1)));
        var loads = new List<string>();
        // Subscribes twice to check that each subscriber is called and that the null from the
        // first doesn't take the list away from the second.
        for (var i = 0; i < 2; i++) NSceneManager.OnSceneLoadStart += RecordLoad;
        ChangeScene(2);
        // Scene 2 was requested, but the wait activity 1005 belongs to scene 1, so that scene is
        // loaded instead.
        Assert.Equal(("1005", "1: 1005, 1: 1005"), (ActivityIds, string.Join(", ", loads)));
        _game.Clock.Advance(TimeSpan.FromHours(2));
        ChangeScene(2);
        Assert.Equal("1005", ActivityIds); // the wait activity only ends with EndOverwrite()
        WaitActivity.EndOverwrite();
        ChangeScene(2);
        Assert.All(NSceneManager.CurrentScene!.GeneratedActivityControllers, static c => Assert.Equal(2, c.Id / 1000));
        // Each removal takes away one subscription, so two are needed.
        NSceneManager.OnSceneLoadStart -= RecordLoad;
        NSceneManager.OnSceneLoadStart -= RecordLoad;

        List<int>? RecordLoad(int scene, List<int>? called)
        {
            loads.Add($"{scene}: {string.Join(' ', called ?? [])}");
            return null;
        }
    }

    [Fact]
    public void A_dialogue_puts_its_actors_on_the_stage_and_hides_all_others()
    {
        ChangeScene(1);
        DialogueGallery.Begin("Rehearsal");
        _game.Run(0.2f);
        var (quill, daisy) = (Actor(1005), Actor(1006));
        Assert.Equal((true, false), (quill.Owner.Active, daisy.Owner.Active));
        Assert.Equal(NGameManager.StageController!.GetStagePosition(ScreenAlign.Left), quill.Owner.Transform.WorldPosition);
        Assert.InRange(quill.Owner.Transform.WorldPosition.X, -2, -0.5f);
        // Taps through the dialogue until Daisy appears. The limit of eight rounds lets the test
        // fail instead of running forever.
        for (var i = 0; i < 8 && !daisy.Owner.Active; i++)
        {
            foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
            _game.Run(0.3f);
        }
        Assert.True(daisy.Owner.Active);
        // The negative scale mirrors the actor.
        Assert.Equal(-1, daisy.Owner.Transform.Scale.X);
        Assert.Equal("Ashamed", daisy.Figure!.Mood);

        static NActorActivityController Actor(int id) =>
            (NActorActivityController)NSceneManager.CurrentScene!.GetGeneratedActivityControllerById(id)!;
    }

    [Fact]
    public void A_sequence_of_random_numbers_can_be_repeated_from_any_step()
    {
        var first = new ZeltRandom.Block("test", TimeSpan.FromHours(1), out var isNew);
        Assert.True(isNew);
        Assert.InRange(first.Seed, 100_000_000, 999_999_999);
        int[] numbers = [first.Next(), first.Next(), first.Next(), first.Next()];
        // The same name within the hour continues the existing block, so it isn't new and already
        // stands at step 4.
        var again = new ZeltRandom.Block("test", TimeSpan.FromHours(1), out isNew);
        Assert.Equal((false, 4), (isNew, again.LastStep));
        // Going back to step 3 makes the next draw repeat the fourth number, numbers[3], and
        // brings the step to 4 again.
        again.SetSeedStep(3);
        Assert.Equal((numbers[3], 4), (again.Next(), again.LastStep));
        // The upper end is excluded, so 5 is the only possible result.
        Assert.Equal(5, again.Range(5, 6));
        _game.Clock.Advance(TimeSpan.FromHours(-2)); // sets the clock back, which must not make the remaining time negative
        Assert.Equal(TimeSpan.Zero, again.LeftTimeForRegeneration);
    }
}
