using WaitActivity = Fernhallow.NSceneController.RuntimeData.OverwrittenWaitActivity;

namespace Fernhallow.Tests;

public sealed class StorySceneTests : IDisposable
{
    private readonly HeadlessGame _game = new(at: "2026-05-01 12:05");

    public StorySceneTests() => Begin();

    public void Dispose() => _game.Dispose();

    private static string There => string.Join(' ', NSceneManager.CurrentScene!.GeneratedActivityControllers.Select(static c => c.Id));

    private void Begin()
    {
        GameSetup.Register();
        UnusedSetup.Register();
        Scenes.SetStartScene(StoryStage.Name); // the first start of a new game would tidy up
        Scenes.Load(StoryStage.Name);
        _game.Run(0.1f);
    }

    private void Go(int scene, params int[] called)
    {
        NSceneManager.ChangeToScene(scene, called.Length > 0 ? called : null);
        _game.Run(1); // behind a cover
    }

    [Fact]
    public void A_scene_is_the_same_when_it_is_entered_again_within_the_hour()
    {
        Go(1);
        var seen = new HashSet<string>();
        for (var i = 0; i < 8; i++)
        {
            if (i > 0) NSceneManager.ReloadCurrentScene(); // brings others, which then belong to the scene
            _game.Run(1);
            var drawn = There;
            seen.Add(drawn);
            Go(2);
            Assert.All(NSceneManager.CurrentScene!.GeneratedActivityControllers, static c => Assert.Equal(2, c.Id / 1000));
            Go(1);
            Assert.Equal(drawn, There);
        }
        Assert.True(seen.Count > 2);
        Assert.Single(Scenes.FindAll<NSceneController>());
        var last = There;
        _game.Restart();
        Begin();
        Go(1);

        Assert.Equal(last, There); // also after a restart
        var seed = NSceneController.RuntimeData.GenerationSeed;
        _game.Clock.JumpTo("2026-05-01 13:00:00");
        Assert.True(NGameManager.CheckForSceneReload());
        _game.Run(1);
        Assert.NotEqual(seed, NSceneController.RuntimeData.GenerationSeed);
    }

    [Fact]
    public void Who_is_called_comes_first_and_who_can_not_be_there_too_goes()
    {
        Go(1, 1004, 1003);
        Assert.StartsWith("1004 1003", There);
        Assert.Equal(1004, NSceneManager.CurrentScene!.FocusedActivity!.Id);
        var maple = NSceneManager.CurrentScene.GetGeneratedActivityControllerById(1003)!;
        NSceneManager.CurrentScene.LoadActivitiesWithoutReload([1003, 1002]);
        _game.Run(1);
        Assert.True(maple.Destroyed); // she came anew
        Assert.EndsWith("1003 1002", There);
        Go(2);
        Go(1);
        Assert.StartsWith("1003 1002", There);
    }

    [Fact]
    public void While_somebody_is_waited_for_there_is_nobody_else()
    {
        _game.Expect("doesn't has AppearMode set to OnlyShowThis");
        Assert.False(WaitActivity.Overwrite(1001, TimeSpan.FromHours(1)));
        Assert.True(WaitActivity.Overwrite(1005, TimeSpan.FromHours(1)));
        var heard = new List<string>();
        for (var i = 0; i < 2; i++) NSceneManager.OnSceneLoadStart += Hear;
        Go(2);
        Assert.Equal(("1005", "1: 1005, 1: 1005"), (There, string.Join(", ", heard)));
        _game.Clock.Advance(TimeSpan.FromHours(2));
        Go(2);
        Assert.Equal("1005", There); // nobody has said that it is over
        WaitActivity.EndOverwrite();
        Go(2);
        Assert.All(NSceneManager.CurrentScene!.GeneratedActivityControllers, static c => Assert.Equal(2, c.Id / 1000));
        NSceneManager.OnSceneLoadStart -= Hear;
        NSceneManager.OnSceneLoadStart -= Hear;

        List<int>? Hear(int scene, List<int>? called)
        {
            heard.Add($"{scene}: {string.Join(' ', called ?? [])}");
            return null;
        }
    }

    [Fact]
    public void Actors_come_to_their_place_and_the_others_leave()
    {
        Go(1);
        DialogueGallery.Begin("Rehearsal");
        _game.Run(0.2f);
        var (quill, daisy) = (Actor(1005), Actor(1006));
        Assert.Equal((true, false), (quill.Owner.Active, daisy.Owner.Active));
        Assert.Equal(NGameManager.StageController!.GetStagePosition(ScreenAlign.Left), quill.Owner.Transform.WorldPosition);
        Assert.InRange(quill.Owner.Transform.WorldPosition.X, -2, -0.5f);
        for (var i = 0; i < 8 && !daisy.Owner.Active; i++)
        {
            foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
            _game.Run(0.3f);
        }
        Assert.True(daisy.Owner.Active);
        Assert.Equal(-1, daisy.Owner.Transform.Scale.X);
        Assert.Equal("Ashamed", daisy.Figure!.Mood);

        static NActorActivityController Actor(int id) =>
            (NActorActivityController)NSceneManager.CurrentScene!.GetGeneratedActivityControllerById(id)!;
    }

    [Fact]
    public void Dice_fall_again_as_they_fell()
    {
        var first = new ZeltRandom.Block("test", TimeSpan.FromHours(1), out var isNew);
        Assert.True(isNew);
        Assert.InRange(first.Seed, 100_000_000, 999_999_999);
        int[] row = [first.Next(), first.Next(), first.Next(), first.Next()];
        var again = new ZeltRandom.Block("test", TimeSpan.FromHours(1), out isNew);
        Assert.Equal((false, 4), (isNew, again.LastStep));
        again.SetSeedStep(3);
        Assert.Equal((row[3], 4), (again.Next(), again.LastStep));
        Assert.Equal(5, again.Range(5, 6));
        _game.Clock.Advance(TimeSpan.FromHours(-2)); // the clock was set back
        Assert.Equal(TimeSpan.Zero, again.LeftTimeForRegeneration);
    }
}
