/*
 * Checks how game states are entered, combined and left, and how they hold back player actions and
 * dialogues. Enter returns a handle whose disposal ends the state, while EnterWhile ties a state
 * to a condition; both also tie it to a component that holds it. The active states are shared
 * static data, so a test ends its states or disposes its game. Tests that depend on pauses or
 * input also spawn a GameStatesUpdater and advance the game.
 */
namespace Fernhallow.Tests;

public class GameStatesTests
{
    [Fact]
    public void Each_game_state_forbids_its_actions_and_several_states_combine()
    {
        using var game = new HeadlessGame();
        var holder = game.Spawn(new SceneObject("Holder")).Add<CoroutineComponent>();
        Assert.All(Enum.GetValues<PlayerAction>(), static action => Assert.True(GameStates.Allows(action)));

        var story = GameStates.Enter(GameState.Story, holder);
        var placing = GameStates.Enter(GameState.Placing, holder);
        // Placing is what forbids picking here, as the same action is allowed again once Placing
        // remains without Story.
        Assert.False(GameStates.Allows(PlayerAction.PickCrop));
        Assert.Equal(GameState.Story | GameState.Placing, GameStates.Current);

        story.Dispose();
        // A second disposal must do nothing; in particular it must not end Placing, which was
        // entered separately.
        story.Dispose();
        Assert.True(GameStates.Allows(PlayerAction.PickCrop));
        Assert.False(GameStates.Allows(PlayerAction.TapWorld));

        placing.Dispose();
        Assert.Equal(GameState.Free, GameStates.Current);
    }

    [Fact]
    public void A_game_state_ends_with_the_component_or_coroutine_that_entered_it()
    {
        using var game = new HeadlessGame();
        // Announces the message for the second attempt to enter Photo below, when the holder is
        // inactive.
        game.Expect("is not active");
        var sceneObject = game.Spawn(new SceneObject("Holder"));
        var holder = sceneObject.Add<CoroutineComponent>();

        var dialogue = holder.Run(PlayDialogue(holder));
        // No game step has run yet, so Run executes the coroutine up to its first wait
        // immediately.
        Assert.True(GameStates.Is(GameState.Story));
        // Stopping disposes the iterator, which runs the end of its using block and so leaves
        // Story long before the 5 seconds are over.
        dialogue.Stop();
        Assert.False(GameStates.Is(GameState.Story));

        GameStates.Enter(GameState.Photo, holder);
        // Deactivation ends the first Photo state, and the attempt to enter it while inactive has
        // no effect. Reactivation therefore brings back neither.
        sceneObject.Active = false;
        GameStates.Enter(GameState.Photo, holder);
        sceneObject.Active = true;
        Assert.Equal(GameState.Free, GameStates.Current);

        var isHeld = true;
        GameStates.EnterWhile(GameState.Placing, holder, () => isHeld);
        Assert.True(GameStates.Is(GameState.Placing));
        isHeld = false;
        // The condition is evaluated on the query itself, since no game step lies between the
        // change and this check.
        Assert.False(GameStates.Is(GameState.Placing));
        // With the condition true again, only the destruction of the holder can explain that the
        // game is free afterwards.
        isHeld = true;
        sceneObject.Destroy();
        Assert.Equal(GameState.Free, GameStates.Current);
    }

    [Fact]
    public void Two_dialogues_that_wait_for_a_pause_start_one_after_the_other()
    {
        using var game = new HeadlessGame();
        var sceneObject = game.Spawn(new SceneObject("Holder") { Components = { new GameStatesUpdater() } });
        var window = sceneObject.Add<CoroutineComponent>();
        var (isOpen, log) = (true, new List<string>());
        GameStates.EnterWhile(GameState.Modal, window, () => isOpen);
        sceneObject.Add<CoroutineComponent>().Run(Begin("first"));
        sceneObject.Add<CoroutineComponent>().Run(Begin("second"));
        game.Run(2);
        Assert.Empty(log);
        // The open window blocks the dialogues but not an interruption on behalf of its own
        // holder, nor one that disregards the Modal state.
        Assert.True(GameStates.CanInterruptFor(window));
        Assert.True(GameStates.CanInterruptFor(null, GameState.Modal));

        isOpen = false;
        game.Run(0.2f);
        Assert.Empty(log); // the dialogue hasn't started yet, because the game first waits whether another window opens
        game.Run(0.5f);
        // Both dialogues wait for the same pause, but the first enters Story as soon as it
        // resumes, which blocks the second.
        Assert.Equal(["first"], log);
        game.Run(1);
        // The first has ended within this second, yet the second still has to wait for a new
        // pause.
        Assert.Equal(["first", "first ends"], log);
        game.Run(0.5f);
        Assert.Equal(["first", "first ends", "second"], log);

        IEnumerator<Wait> Begin(string name)
        {
            yield return Wait.Until(static () => GameStates.CanInterrupt);
            // Held until the iterator ends, including the wait of one second, so the two dialogues
            // can't overlap.
            using var _ = GameStates.Enter(GameState.Story, window);
            log.Add(name);
            yield return Wait.Seconds(1);
            log.Add(name + " ends");
        }
    }

    [Theory]
    [InlineData(GameState.Free)]
    // in this state, the next step of the tutorial waits for a dialogue, and the dialogue waits for a pause in the input
    [InlineData(GameState.TutorialPending)]
    public void After_some_25_seconds_of_constant_taps_NoInputFor_returns_true(GameState state)
    {
        using var game = new HeadlessGame();
        var updater = game.Spawn(new SceneObject("Holder") { Components = { new GameStatesUpdater() } }).Get<GameStatesUpdater>()!;
        GameStates.EnterWhile(state, updater, static () => true);
        var taps = 0;
        // Taps every 0.5 seconds, so a gap of 0.9 seconds never occurs and only the limit on
        // constant input can end the loop.
        for (var isIdle = false; !isIdle; taps++)
        {
            // Stops the test after 120 taps, or 60 seconds of game time, in case the limit never
            // takes effect.
            Assert.True(taps < 120);
            game.Tap(new Vector2(300, 300));
            game.Run(0.5f);
            isIdle = GameStates.NoInputFor(0.9f);
        }
        // Two taps make a second, so 50 taps correspond to 25 seconds.
        Assert.InRange(taps / 2, 20, 30);
    }

    private static IEnumerator<Wait> PlayDialogue(Component holder)
    {
        using (GameStates.Enter(GameState.Story, holder)) yield return Wait.Seconds(5);
    }
}
