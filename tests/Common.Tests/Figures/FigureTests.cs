namespace Fernhallow.Tests;

public class FigureTests
{
    private static readonly string[] _parts = ["shadow",
        "tail--skin", "leg-l--skin", "body--skin", "arm-r--skin", "ear-l--skin", "head--skin", "head", "hair-top--hair", "eyes"];

    [Fact]
    public void Clothes_lie_over_the_limb_they_cover_replace_their_kind_and_a_hat_hides_the_hair()
    {
        using var game = Start();
        var figure = Spawn(game);
        var hair = Sprite(figure, "figure-test/hair-top--hair");
        Assert.True(Sprite(figure, "figure-test/head").IsOver(Sprite(figure, "figure-test/head--skin")));
        Assert.Equal(Color.Hex("#804000"), hair.ShownTint);

        figure.Wear("clothes-shirt-red");
        figure.Wear("clothes-head-hat");
        var sleeve = Sprite(figure, "clothes-shirt-red/arm-r");
        Assert.True(sleeve.IsOver(Sprite(figure, "figure-test/arm-r--skin")));
        Assert.True(Sprite(figure, "figure-test/head--skin").IsOver(sleeve));
        Assert.Same(Sprite(figure, "figure-test/arm-r--skin").Owner.Parent, sleeve.Owner.Parent);
        Assert.False(hair.Running);

        figure.Wear("clothes-shirt-blue");
        figure.TakeOff("head");
        Assert.DoesNotContain(figure.Owner.GetBelow<SpriteRenderer>(includeInactive: true),
            s => s.Sprite?.Name.StartsWith("clothes-shirt-red", StringComparison.Ordinal) == true);
        Assert.True(hair.Running);

        var ear = Sprite(figure, "figure-test/ear-l--skin");
        Assert.True(ear.Running);
        figure.Wear("clothes-head-mushroom");
        Assert.False(ear.Running || hair.Running);
    }

    [Fact]
    public void A_part_stays_in_its_place_and_turns_at_its_joint_while_the_figure_walks()
    {
        using var game = Start();
        var figure = Spawn(game);
        var arm = Sprite(figure, "figure-test/arm-r--skin").Owner;
        Assert.True(Vector2.Distance(figure.Owner.Position, arm.Transform.WorldPosition) < 0.001f);

        figure.Play(FigureClips.Walk);
        var angles = new List<float>();
        for (var i = 0; i < 60; i++)
        {
            game.Step();
            angles.Add(arm.Parent!.Transform.Angle);
        }
        Assert.True(angles.Max() > 20 && angles.Min() < -20);

        figure.Play(FigureClips.Idle);
        game.Run(1);
        Assert.InRange(arm.Parent!.Transform.Angle, -5, 5);
    }

    [Fact]
    public void Lids_close_over_worn_eyes_and_a_clip_lends_a_mood_and_a_tool_until_the_next_one()
    {
        using var game = Start();
        var figure = Spawn(game);
        figure.Wear("eyes-stars");
        Assert.False(Sprite(figure, "figure-test/eyes").Running);
        Assert.True(Sprite(figure, "eyes-stars/eyes").Running);

        figure.Mood = "Asleep";
        Assert.False(Sprite(figure, "eyes-stars/eyes").Running);
        Assert.True(Sprite(figure, "face/lids-closed").Running);

        figure.Play("Build1");
        Assert.Equal("tool-hammer", Sprite(figure, "tool-hammer").Sprite!.Name);
        Assert.True(Sprite(figure, "eyes-stars/eyes").Running);

        figure.Play(FigureClips.Idle);
        Assert.DoesNotContain(figure.Owner.GetBelow<SpriteRenderer>(includeInactive: true), static s => s.Sprite?.Name == "tool-hammer");
        Assert.False(Sprite(figure, "eyes-stars/eyes").Running);

        figure.Play("Nap1");
        game.Run(1);
        (figure.Owner.Active, figure.Owner.Active) = (false, true); // as it leaves a house
        var props = figure.Owner.GetBelow<SpriteRenderer>(includeInactive: true)
            .Where(static s => s.Owner.Name is "Tool" or "Before" or "Behind");
        Assert.All(props, static p =>
            Assert.Equal((null, Vector2.Zero, Vector2.One), (p.Sprite, p.Owner.Position, p.Owner.Transform.Scale)));
    }

    [Fact]
    public void Figures_that_share_their_tones_change_together()
    {
        using var game = Start();
        var tones = new Palette { ["hair"] = Color.Hex("#FFE0A0") };
        var (one, other) = (Spawn(game, tones), Spawn(game, tones));
        Assert.Equal(Color.Hex("#FFE0A0"), Sprite(one, "figure-test/hair-top--hair").ShownTint);

        tones["hair"] = Color.Hex("#303030");
        Assert.All([one, other], f => Assert.Equal(Color.Hex("#303030"), Sprite(f, "figure-test/hair-top--hair").ShownTint));
    }

    private static HeadlessGame Start()
    {
        VillageSetup.Register();
        Draw("figure-test", _parts);
        Draw("clothes-shirt-red", "body", "arm-r");
        Draw("clothes-shirt-blue", "body");
        Draw("clothes-head-hat", "hat");
        Draw("clothes-head-mushroom", "hood");
        Draw("eyes-stars", "eyes");
        Draw("face", "lids-closed");
        Draw("tool-hammer");
        return new HeadlessGame();
    }

    /// <summary>Makes a drawing without pixels known.</summary>
    private static void Draw(string drawing, params string[] parts)
    {
        var tones = new Dictionary<string, Color> { ["hair"] = Color.Hex("#804000") };
        Add(drawing, 0);
        for (var i = 0; i < parts.Length; i++) Add($"{drawing}/{parts[i]}", i + 1);

        void Add(string name, int part) => Resources.Register(name, () =>
            new Sprite
            {
                Name = name, GroupIndex = part, Size = new Vector2(256, 320), Pivot = new Vector2(128, 300), PixelsPerUnit = 416,
                DefaultColors = tones,
            });
    }

    private static Figure Spawn(HeadlessGame game, Palette? tones = null)
    {
        var figure = new Figure { Drawing = "figure-test", Palette = tones ?? new Palette() };
        game.Spawn(new SceneObject("figure") { Position = new Vector2(3, 2), Components = { figure } });
        return figure;
    }

    private static SpriteRenderer Sprite(Figure figure, string picture) =>
        figure.Owner.GetBelow<SpriteRenderer>(includeInactive: true).First(s => s.Sprite?.Name == picture);
}
