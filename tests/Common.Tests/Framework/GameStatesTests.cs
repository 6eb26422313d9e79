namespace Fernhallow.Tests;

public class GameStatesTests
{
    [Fact]
    public void Each_mode_forbids_what_it_must_and_several_add_up()
    {
        using var game = new HeadlessGame();
        var holder = game.Spawn(new SceneObject("Holder")).Add<CoroutineComponent>();
        Assert.All(Enum.GetValues<PlayerAction>(), static act => Assert.True(GameStates.Allows(act)));

        var story = GameStates.Enter(GameState.Story, holder);
        var placing = GameStates.Enter(GameState.Placing, holder);
        Assert.False(GameStates.Allows(PlayerAction.PickCrop));
        Assert.Equal(GameState.Story | GameState.Placing, GameStates.Current);

        story.Dispose();
        story.Dispose();
        Assert.True(GameStates.Allows(PlayerAction.PickCrop));
        Assert.False(GameStates.Allows(PlayerAction.TapWorld));

        placing.Dispose();
        Assert.Equal(GameState.Free, GameStates.Current);
    }

    [Fact]
    public void No_mode_outlives_its_component_or_the_routine_that_holds_it()
    {
        using var game = new HeadlessGame();
        game.Expect("is not active");
        var thing = game.Spawn(new SceneObject("Holder"));
        var holder = thing.Add<CoroutineComponent>();

        var telling = holder.Run(PlayDialogue(holder));
        Assert.True(GameStates.Is(GameState.Story));
        telling.Stop();
        Assert.False(GameStates.Is(GameState.Story));

        GameStates.Enter(GameState.Photo, holder);
        thing.Active = false;
        GameStates.Enter(GameState.Photo, holder);
        thing.Active = true;
        Assert.Equal(GameState.Free, GameStates.Current);

        var isHeld = true;
        GameStates.EnterWhile(GameState.Placing, holder, () => isHeld);
        Assert.True(GameStates.Is(GameState.Placing));
        isHeld = false;
        Assert.False(GameStates.Is(GameState.Placing));
        isHeld = true;
        thing.Destroy();
        Assert.Equal(GameState.Free, GameStates.Current);
    }

    [Fact]
    public void Two_who_wait_for_a_calm_moment_come_one_after_the_other()
    {
        using var game = new HeadlessGame();
        var thing = game.Spawn(new SceneObject("Holder") { Components = { new GameStatesUpdater() } });
        var window = thing.Add<CoroutineComponent>();
        var (isOpen, told) = (true, new List<string>());
        GameStates.EnterWhile(GameState.Modal, window, () => isOpen);
        thing.Add<CoroutineComponent>().Run(Begin("first"));
        thing.Add<CoroutineComponent>().Run(Begin("second"));
        game.Run(2);
        Assert.Empty(told);
        Assert.True(GameStates.CanInterruptFor(window));
        Assert.True(GameStates.CanInterruptFor(null, GameState.Modal));

        isOpen = false;
        game.Run(0.2f);
        Assert.Empty(told); // the next window may be on its way
        game.Run(0.5f);
        Assert.Equal(["first"], told);
        game.Run(1);
        Assert.Equal(["first", "first ends"], told);
        game.Run(0.5f);
        Assert.Equal(["first", "first ends", "second"], told);

        IEnumerator<Wait> Begin(string name)
        {
            yield return Wait.Until(static () => GameStates.CanInterrupt);
            using var _ = GameStates.Enter(GameState.Story, window);
            told.Add(name);
            yield return Wait.Seconds(1);
            told.Add(name + " ends");
        }
    }

    [Theory]
    [InlineData(GameState.Free)]
    [InlineData(GameState.TutorialPending)] // its next step waits for the news, and the news for the hands
    public void Hands_that_never_rest_keep_nobody_waiting_for_ever(GameState mode)
    {
        using var game = new HeadlessGame();
        var watch = game.Spawn(new SceneObject("Holder") { Components = { new GameStatesUpdater() } }).Get<GameStatesUpdater>()!;
        GameStates.EnterWhile(mode, watch, static () => true);
        var patience = 0;
        for (var hasRested = false; !hasRested; patience++)
        {
            Assert.True(patience < 120);
            game.Tap(new Vector2(300, 300));
            game.Run(0.5f);
            hasRested = GameStates.NoInputFor(0.9f);
        }
        Assert.InRange(patience / 2, 20, 30);
    }

    private static IEnumerator<Wait> PlayDialogue(Component holder)
    {
        using (GameStates.Enter(GameState.Story, holder)) yield return Wait.Seconds(5);
    }
}
