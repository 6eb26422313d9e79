/*
 * Checks which sprites of a layered figure are shown, how they overlap and how they are tinted
 * while its clothes, hair, mood and animation change. Start registers sprites named drawing/part
 * and then opens a headless game, Spawn puts a figure into that game, and Sprite finds one of its
 * renderers by sprite name. Start has to come first, because it registers the names that the
 * figure and the tests look up. Visibility is read from Running, so a hidden sprite still exists,
 * while a piece that was taken off has to be gone even from a search that includes inactive
 * objects.
 */
namespace Fernhallow.Tests;

public class FigureTests
{
    /// <summary>
    /// Draw numbers the parts by their position here, from shadow as 1 to eyes as 12, so a
    /// reordering changes every GroupIndex after it. The tests compare overlaps, such as head over
    /// head--skin.
    /// </summary>
    private static readonly string[] _parts = ["shadow", "tail--skin", "leg-l--skin", "body--skin", "arm-r--skin", "ear-l--skin",
        "head--skin", "head", "side-ear-l--skin", "hair-top--hair", "forehead--hair", "eyes"];

    [Fact]
    public void New_clothes_replace_clothes_of_the_same_kind_and_a_hat_hides_the_hair()
    {
        using var game = Start();
        var figure = Spawn(game);
        var hair = Sprite(figure, "figure-test/hair-top--hair");
        Assert.True(Sprite(figure, "figure-test/head").IsOver(Sprite(figure, "figure-test/head--skin")));
        // Spawn passes an empty palette here, so the tint falls back to the default colour that
        // Draw gives each sprite.
        Assert.Equal(Color.Hex("#804000"), hair.ShownTint);

        figure.Wear("clothes-shirt-red");
        figure.Wear("clothes-head-hat");
        var sleeve = Sprite(figure, "clothes-shirt-red/arm-r");
        Assert.True(sleeve.IsOver(Sprite(figure, "figure-test/arm-r--skin")));
        // The sleeve goes in just above the arm and stays below the head, so clothes are sorted in
        // between the body parts and not laid over the whole figure.
        Assert.True(Sprite(figure, "figure-test/head--skin").IsOver(sleeve));
        // A shared parent makes the sleeve turn together with the arm, since the walk rotates the
        // parent of the arm.
        Assert.Same(Sprite(figure, "figure-test/arm-r--skin").Owner.Parent, sleeve.Owner.Parent);
        Assert.False(hair.Running);

        // The blue shirt has no arm-r part, so a red sleeve that was only overwritten part by part
        // would be left behind.
        figure.Wear("clothes-shirt-blue");
        figure.TakeOff("head");
        // Including inactive renderers proves that the old shirt is removed and not merely hidden.
        Assert.DoesNotContain(figure.Owner.GetBelow<SpriteRenderer>(includeInactive: true),
            s => s.Sprite?.Name.StartsWith("clothes-shirt-red", StringComparison.Ordinal) == true);
        Assert.True(hair.Running);

        var ear = Sprite(figure, "figure-test/ear-l--skin");
        Assert.True(ear.Running);
        // The mushroom hides ear-l as well as the hair, which shows that headgear differs in what
        // it covers.
        figure.Wear("clothes-head-mushroom");
        Assert.False(ear.Running || hair.Running);

        var leaf = Sprite(figure, "figure-test/forehead--hair");
        Assert.False(leaf.Running);
        figure.Wear("clothes-head-crown");
        // A crown leaves the top hair visible but still covers the forehead, where the leaf is.
        Assert.Equal((false, true), (leaf.Running, hair.Running));
        figure.TakeOff("head");
        Assert.True(leaf.Running);
    }

    [Fact]
    public void Under_a_hat_a_figure_shows_the_flat_variant_of_its_hair()
    {
        using var game = Start();
        var figure = Spawn(game);
        figure.Wear("hair-curly");
        AssertShown("hair-back--hair", "fringe--hair", "hair-top--hair");
        figure.Wear("clothes-head-hat");
        AssertShown("hair-back-under-hat--hair", "fringe--hair");
        figure.TakeOff("head");
        AssertShown("hair-back--hair", "fringe--hair", "hair-top--hair");

        // Compares the complete set of shown parts, sorted on both sides, so an extra variant
        // fails as much as a missing one while the drawing order is ignored. GetBelow leaves out
        // inactive renderers here, which is what limits the set to shown parts.
        void AssertShown(params string[] groups) => Assert.Equal(groups.Select(static g => "hair-curly/" + g).Order(),
            figure.Owner.GetBelow<SpriteRenderer>().Select(static s => s.Sprite?.Name ?? "")
                .Where(static n => n.StartsWith("hair-curly/", StringComparison.Ordinal)).Order());
    }

    [Fact]
    public void A_crown_hides_a_wreath_in_the_hair_and_hats_and_long_hair_hide_the_ears()
    {
        using var game = Start();
        var figure = Spawn(game);
        var ear = Sprite(figure, "figure-test/side-ear-l--skin");
        figure.Wear("hair-wreath");
        var wreath = Sprite(figure, "hair-wreath/forehead");
        Assert.True(ear.Running && wreath.Running && ear.IsOver(Sprite(figure, "hair-wreath/fringe--hair")));

        figure.Wear("clothes-head-crown");
        // The crown takes the place of the ornament on the forehead only, so the ear beside it
        // stays.
        Assert.Equal((true, false), (ear.Running, wreath.Running));
        figure.Wear("clothes-head-hat");
        Assert.False(ear.Running); // only the lower half would be visible, which looks like the round ear of an animal
        figure.TakeOff("head");
        Assert.True(ear.Running);
        // No hat is worn any more, so it is the long hair alone that hides the ear.
        figure.Wear("hair-curly");
        Assert.False(ear.Running);
    }

    [Fact]
    public void The_arm_of_a_walking_figure_turns_at_its_joint()
    {
        using var game = Start();
        var figure = Spawn(game);
        var arm = Sprite(figure, "figure-test/arm-r--skin").Owner;
        // At rest the arm sprite lies at the figure's own position although its parent is a joint
        // elsewhere: the offset of the sprite cancels that of the joint, so all parts line up as
        // drawn.
        Assert.True(Vector2.Distance(figure.Owner.Position, arm.Transform.WorldPosition) < 0.001f);

        figure.Play(FigureClips.Walk);
        var angles = new List<float>();
        // The swing goes both ways, so the angle is sampled on 60 steps and its extremes are
        // compared; a single sample could fall near zero.
        for (var i = 0; i < 60; i++)
        {
            game.Step();
            angles.Add(arm.Parent!.Transform.Angle);
        }
        Assert.True(angles.Max() > 20 && angles.Min() < -20);

        figure.Play(FigureClips.Idle);
        game.Run(1);
        // Idle may still move the arm a little, hence a range and not exactly zero.
        Assert.InRange(arm.Parent!.Transform.Angle, -5, 5);
    }

    [Fact]
    public void A_speaker_in_a_dialogue_keeps_its_mood()
    {
        using var game = Start();
        var figure = Spawn(game);
        figure.Mood = "Asleep";
        // Checks once a second for half a minute, so that an idle action that opens the eyes later
        // would also be noticed.
        for (var second = 0; second < 30; second++)
        {
            game.Run(1);
            Assert.True(Sprite(figure, "face/lids-closed").Running);
        }
    }

    [Fact]
    public void A_sleeping_figure_has_closed_eyes_and_a_tool_disappears_after_its_animation()
    {
        using var game = Start();
        var figure = Spawn(game);
        figure.Wear("eyes-stars");
        // Worn eyes replace the figure's own, which stay in place but hidden.
        Assert.False(Sprite(figure, "figure-test/eyes").Running);
        Assert.True(Sprite(figure, "eyes-stars/eyes").Running);

        figure.Mood = "Asleep";
        Assert.False(Sprite(figure, "eyes-stars/eyes").Running);
        Assert.True(Sprite(figure, "face/lids-closed").Running);

        figure.Play("Build1");
        Assert.Equal("tool-hammer", Sprite(figure, "tool-hammer").Sprite!.Name);
        // The animation overrides the mood: the eyes are open during Build1 although Mood is still
        // Asleep, and close again once Idle plays.
        Assert.True(Sprite(figure, "eyes-stars/eyes").Running);

        figure.Play(FigureClips.Idle);
        Assert.DoesNotContain(figure.Owner.GetBelow<SpriteRenderer>(includeInactive: true), static s => s.Sprite?.Name == "tool-hammer");
        Assert.False(Sprite(figure, "eyes-stars/eyes").Running);

        figure.Play("Nap1");
        game.Run(1);
        (figure.Owner.Active, figure.Owner.Active) = (false, true); // a neighbour that leaves a house is also hidden and shown again
        // The prop objects outlive the animation, so they must be back to no sprite, zero position
        // and unit scale, or the next tool would appear displaced or scaled.
        var props = figure.Owner.GetBelow<SpriteRenderer>(includeInactive: true)
            .Where(static s => s.Owner.Name is "Tool" or "Before" or "Behind");
        Assert.All(props, static p =>
            Assert.Equal((null, Vector2.Zero, Vector2.One), (p.Sprite, p.Owner.Position, p.Owner.Transform.Scale)));
    }

    [Fact]
    public void Figures_with_a_shared_palette_change_their_colours_together()
    {
        using var game = Start();
        // An entry in the palette wins over the default hair colour of the sprites. Both figures
        // hold this same instance.
        var palette = new Palette { ["hair"] = Color.Hex("#FFE0A0") };
        var (first, second) = (Spawn(game, palette), Spawn(game, palette));
        Assert.Equal(Color.Hex("#FFE0A0"), Sprite(first, "figure-test/hair-top--hair").ShownTint);

        // Changing the entry is enough to recolour both figures; neither is dressed or spawned
        // again.
        palette["hair"] = Color.Hex("#303030");
        Assert.All([first, second], f => Assert.Equal(Color.Hex("#303030"), Sprite(f, "figure-test/hair-top--hair").ShownTint));
    }

    /// <summary>
    /// The part lists decide what the tests can see: only hair-curly has an under-hat variant, for
    /// example. The caller disposes the game.
    /// </summary>
    private static HeadlessGame Start()
    {
        VillageSetup.Register();
        Draw("figure-test", _parts);
        Draw("clothes-shirt-red", "body", "arm-r");
        Draw("clothes-shirt-blue", "body");
        Draw("clothes-head-hat", "hat");
        Draw("clothes-head-mushroom", "hood");
        Draw("clothes-head-crown", "crown");
        Draw("hair-curly", "hair-back--hair", "hair-back-under-hat--hair", "fringe--hair", "hair-top--hair");
        Draw("hair-wreath", "fringe--hair", "forehead");
        Draw("eyes-stars", "eyes");
        Draw("face", "lids-closed");
        Draw("tool-hammer");
        return new HeadlessGame();
    }

    /// <summary>Registers sprites without pixels for a drawing and its parts.</summary>
    private static void Draw(string drawing, params string[] parts)
    {
        var palette = new Dictionary<string, Color> { ["hair"] = Color.Hex("#804000") };
        // The drawing itself gets index 0, so a drawing without parts, such as tool-hammer, still
        // has a sprite.
        Add(drawing, 0);
        for (var i = 0; i < parts.Length; i++) Add($"{drawing}/{parts[i]}", i + 1);

        // Registers a factory under the full name: Draw("clothes-shirt-red", "body", "arm-r")
        // yields clothes-shirt-red with index 0, clothes-shirt-red/body with 1 and
        // clothes-shirt-red/arm-r with 2. All sprites of one drawing share one dictionary of
        // default colours.
        void Add(string name, int part) => Resources.Register(name, () =>
            new Sprite
            {
                Name = name, GroupIndex = part, Size = new Vector2(256, 320), Pivot = new Vector2(128, 300), PixelsPerUnit = 416,
                DefaultColors = palette,
            });
    }

    private static Figure Spawn(HeadlessGame game, Palette? palette = null)
    {
        // Without an argument each figure gets a palette of its own, so colours are shared only
        // when a test passes the same one.
        var figure = new Figure { Drawing = "figure-test", Palette = palette ?? new Palette() };
        game.Spawn(new SceneObject("figure") { Position = new Vector2(3, 2), Components = { figure } });
        return figure;
    }

    /// <summary>
    /// Finds hidden renderers too, so that tests can assert that something isn't running. First
    /// throws when no renderer has exactly this sprite, which fails the test.
    /// </summary>
    private static SpriteRenderer Sprite(Figure figure, string sprite) =>
        figure.Owner.GetBelow<SpriteRenderer>(includeInactive: true).First(s => s.Sprite?.Name == sprite);
}
