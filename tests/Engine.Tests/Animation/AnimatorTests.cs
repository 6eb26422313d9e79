/*
 * These tests drive an Animator and a FeedbackPlayer in a headless game and compare object
 * transforms with values worked out by hand. Most animator tests go through Spawn, which builds a
 * door with a Leaf child from the Door text and logs state changes and handler calls in _events.
 * Time passes only when a test steps the game, so each expected value follows from the steps
 * before it. The feedback test uses the same log through its Ring steps.
 */
namespace Fernhallow.Engine.Tests;

public class AnimatorTests
{
    /// <summary>
    /// A state line gives a name and a length in seconds, and the tracks below it hold time:value
    /// keys for a named child. Opening turns Leaf from 0 to 90 degrees in one second, calls Creak
    /// with "softly" at 0.5, and then leads to Open. Push leads to Opening from any state, while
    /// Windy leads to Shut only from Open. The expected numbers in several tests depend on these
    /// lengths and keys.
    /// </summary>
    private const string Door = """
        state Shut 1
          Leaf angle 0:0
        state Opening 1 next Open
          Leaf angle 0:0 1:90 linear
          call 0.5 Creak softly
        state Open 2 loop
          Leaf angle 0:90
          Leaf scale 0:1,1 1:1,2 linear 2:1,1 linear
        trigger Push any Opening
        bool Windy true Open Shut
        """;

    /// <summary>
    /// The test framework creates a new instance for each test, so the log starts empty every time.
    /// </summary>
    private readonly List<string> _events = [];

    [Fact]
    public void An_animation_state_moves_objects_and_calls_handlers_until_the_next_state_starts()
    {
        using var game = new HeadlessGame();
        var (animator, leaf) = Spawn(game);
        Assert.Equal("Shut", animator.CurrentState);

        animator.SetTrigger("Push");
        Run(game, 0.25f);
        // A quarter of the way from 0 to 90 degrees is 22.5.
        Assert.Equal(22.5f, leaf.Transform.Angle, 0.01f);
        Run(game, 0.5f);
        // After 0.75 seconds the call at 0.5 has run once, and Opening hasn't ended yet, so no
        // further state change is in the log.
        Assert.Equal("entered Shut, left Shut, entered Opening, creaks softly", string.Join(", ", _events));
        Run(game, 0.25f);
        Assert.Equal(("Open", 90f), (animator.CurrentState, leaf.Transform.Angle));
        Run(game, 3);
        // Three seconds in a state of two seconds give 1.5, so finished rounds are counted too.
        // The loop is then at second 1, where the scale key is 1,2.
        Assert.Equal(1.5f, animator.NormalizedTime, 0.01f);
        Assert.Equal(2, leaf.Transform.Scale.Y, 0.01f);

        animator.SetBool("Windy", true);
        Run(game, 0.25f);
        // Shut has no scale track, yet the height must be 1 again: a value that only the state
        // before has animated goes back to its start.
        Assert.Equal(("Shut", 0f, 1f), (animator.CurrentState, leaf.Transform.Angle, leaf.Transform.Scale.Y));
        Run(game, 3);
        // Shut doesn't loop, but its time runs on past the end: 0.25 + 3 seconds at a length of
        // one second.
        Assert.Equal(("Shut", 3.25f), (animator.CurrentState, animator.NormalizedTime));
    }

    [Fact]
    public void An_animation_still_moves_in_every_frame_after_two_weeks()
    {
        using var game = new HeadlessGame();
        var (animator, leaf) = Spawn(game);
        animator.Play("Open");
        // Fourteen days are 1,209,600 seconds, and floats of that size lie 0.125 apart. A time
        // held in a float would stand still over several short frames, and sizes would repeat in
        // the set below.
        HeadlessGame.SkipTime(TimeSpan.FromDays(14));
        animator.Step();
        var sizes = new HashSet<float>();
        for (var frame = 0; frame < 50; frame++)
        {
            game.Step();
            sizes.Add(leaf.Transform.Scale.Y);
        }
        Assert.Equal(50, sizes.Count);
    }

    [Fact]
    public void Unknown_states_are_ignored_and_a_reactivated_animator_begins_with_its_first_state()
    {
        using var game = new HeadlessGame();
        var (animator, _) = Spawn(game);
        var door = animator.Owner;
        animator.Play("Flying");
        animator.SetTrigger("Fly");
        // Neither the unknown state nor the unknown trigger may disturb the state that is playing.
        Assert.Equal("Shut", animator.CurrentState);

        animator.Play("Open");
        door.Active = false;
        // Requests to an inactive animator must leave no trace: after the activation it plays
        // Shut, neither Opening nor the earlier Open.
        animator.Play("Opening");
        animator.SetTrigger("Push");
        door.Active = true;
        Run(game, 0.25f);
        Assert.Equal("Shut", animator.CurrentState);

        door.Active = false;
        door.Active = true;
        animator.SetTrigger("Push"); // directly after the activation, before the next frame
        Assert.Equal("Opening", animator.CurrentState);

        // With KeepsState, the state and its time both survive the deactivation, so Opening goes
        // on at 0.25 instead of starting again.
        animator.KeepsState = true;
        Run(game, 0.25f);
        door.Active = false;
        door.Active = true;
        Assert.Equal(("Opening", 0.25f), (animator.CurrentState, animator.NormalizedTime));
    }

    [Fact]
    public void A_handler_can_change_the_state_or_deactivate_the_animated_object()
    {
        using var game = new HeadlessGame();
        var (animator, _) = Spawn(game);
        animator.On("Creak", () => animator.Play("Shut"));
        animator.Play("Opening");
        // The steps end at 0.25, 0.5 and 0.75, so the game runs on for a step after the handler
        // has changed the state in the middle of an update.
        Run(game, 0.75f);
        Assert.Equal("Shut", animator.CurrentState);

        animator.On("Creak", () => animator.Owner.Active = false);
        animator.Play("Opening");
        Run(game, 0.75f);
        // An inactive animator has no current state and returns an empty name.
        Assert.Equal("", animator.CurrentState);
    }

    /// <summary>
    /// The cases are an unknown track, a track without keys, a length that is no number, a missing
    /// next state and a track before any state. The missing state is reported by its name, the
    /// others by their line.
    /// </summary>
    [Theory]
    [InlineData("state A 1\n  . spin 0:1", "(2)")]
    [InlineData("state A 1\n  . angle", "(2)")]
    [InlineData("state A x", "(1)")]
    [InlineData("state A 1 next B", "\"B\"")]
    [InlineData("  . angle 0:1", "(1)")]
    public void An_invalid_line_is_reported_with_its_number_and_the_other_lines_still_apply(string text, string location)
    {
        using var game = new HeadlessGame();
        game.Expect(location);
        // The valid state comes last, so it is found only if parsing goes on after the bad line.
        Assert.NotNull(AnimationMachine.Parse(text + "\nstate Sound 1").Find("Sound"));
    }

    [Fact]
    public void A_state_can_inherit_tracks_and_several_layers_play_at_the_same_time()
    {
        using var game = new HeadlessGame();
        var leaf = new SceneObject("Leaf");
        var animator = new Animator
        {
            Machine = AnimationMachine.Parse("""
                state Low 1
                  Leaf angle 0:0
                  Leaf y 0:0
                state High 1 blend 1
                  like Low
                  Leaf angle 0:80
                  Leaf y 0:2
                state Higher 1 blend 1
                  like High
                  Leaf y 0:4
                layer 2
                  Leaf scale 0:1,1 1:3,3 linear 2:1,1 linear
                """),
        };
        game.Spawn(new SceneObject("door") { Children = { leaf }, Components = { animator } });
        animator.Play("High");
        Run(game, 0.5f);
        // Half of the blend of one second has passed: angle 40 of 80 and y 1 of 2. The layer
        // doesn't blend, and its own track is halfway from 1 to 3.
        Assert.Equal((40f, 1f, 2f), (leaf.Transform.Angle, leaf.Position.Y, leaf.Transform.Scale.X));

        animator.Play("Higher");
        // A blend starts from the pose shown at that moment, not from the full values of High, so
        // nothing jumps when it is interrupted.
        Assert.Equal((40f, 1f), (leaf.Transform.Angle, leaf.Position.Y));
        Run(game, 0.5f);
        // Halfway from 40 to 80 is 60, and from 1 to 4 is 2.5. The layer has reached its key at
        // second 1, undisturbed by the change of state.
        Assert.Equal((60f, 2.5f, 3f), (leaf.Transform.Angle, leaf.Position.Y, leaf.Transform.Scale.X));
    }

    [Fact]
    public void An_opacity_track_fades_an_object_with_all_its_children()
    {
        using var game = new HeadlessGame();
        var (picture, group) = (new Image(), new Group());
        var animator = new Animator { Machine = AnimationMachine.Parse("state Going 1\n  Board opacity 0:1 1:0 linear") };
        game.Spawn(new SceneObject("talk")
        {
            Children = { new SceneObject("Board") { Components = { picture, group } } }, Components = { animator },
        });
        Run(game, 0.5f);
        // The track sets the opacity of the group, which covers the children as well, and leaves
        // that of the picture at 1.
        Assert.Equal((0.5f, 1f), (group.Opacity, picture.Opacity));
    }

    [Fact]
    public void A_feedback_player_runs_its_active_steps_after_their_delays_and_can_be_reset()
    {
        using var game = new HeadlessGame();
        var player = new FeedbackPlayer
        {
            Steps =
            {
                new ScaleStep { To = new Vector2(2), Seconds = 0.5f },
                new RotateStep { By = 30, Seconds = 0.5f, Delay = 0.5f },
                new Ring(_events, "rang") { Delay = 0.25f },
                new Ring(_events, "never") { Active = false, Delay = 9 },
            },
        };
        var bell = game.Spawn(new SceneObject("bell") { Components = { player } });
        game.Step();
        // The rotation ends last, at 0.5 + 0.5 seconds. The inactive step doesn't count, or its
        // delay of 9 would make the total longer.
        Assert.Equal(1, player.TotalDuration);

        player.Play();
        game.Run(0.6f);
        // At 0.6 seconds the scaling is complete and the ring at 0.25 has sounded, but the
        // rotation, which began at 0.5, keeps the player busy.
        Assert.Equal((2f, "rang", true), (bell.Transform.Scale.X, string.Join(' ', _events), player.IsPlaying));
        game.Run(0.6f);
        Assert.Equal((30f, false), (bell.Transform.Angle, player.IsPlaying));

        player.Play();
        game.Run(0.1f);
        player.Reset();
        game.Run(1);
        // Reset goes back to the values before the first run, not to the angle of 30 and the scale
        // of 2 at which the second one began.
        Assert.Equal((0f, Vector2.One, false), (bell.Transform.Angle, bell.Transform.Scale, player.IsPlaying));
        // The reset came at 0.1 seconds, before the ring at 0.25, so the log still holds just the
        // ring of the first run.
        Assert.Single(_events);
    }

    private (Animator Animator, SceneObject Leaf) Spawn(HeadlessGame game)
    {
        var leaf = new SceneObject("Leaf");
        var animator = new Animator { Machine = AnimationMachine.Parse(Door) };
        // The handlers are attached before the object is spawned, because the first state is
        // entered early and "entered Shut" would otherwise be missing from the log.
        animator.On("Creak", text => _events.Add($"creaks {text}"));
        animator.StateEntered += name => _events.Add($"entered {name}");
        animator.StateLeft += name => _events.Add($"left {name}");
        game.Spawn(new SceneObject("door") { Children = { leaf }, Components = { animator } });
        return (animator, leaf);
    }

    /// <summary>Runs the game in steps of a quarter of a second, because sums of quarters have no rounding errors.</summary>
    private static void Run(HeadlessGame game, float seconds)
    {
        // A length between two quarters is rounded up: 0.6 would take three steps, which is 0.75
        // seconds.
        for (var remaining = seconds; remaining > 0; remaining -= 0.25f) game.Step(0.25f);
    }

    private sealed class Ring(List<string> log, string sound) : FeedbackStep
    {
        protected override void OnPlay() => log.Add(sound);
    }
}
