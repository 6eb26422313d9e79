/*
 * Checks the order in which a camera draws renderers and which ones it leaves out. Spawn creates
 * objects whose TestRenderer paints nothing but adds the name of its owner to a shared list. Drawn
 * clears that list, renders a frame and joins the names in drawing order, so a later name lies
 * over an earlier one. Start supplies the camera that draws them.
 */
namespace Fernhallow.Engine.Tests;

public class SortingTests
{
    /// <summary>
    /// Spawn hands this same list to each TestRenderer, so Drawn must clear it and not replace it.
    /// </summary>
    private readonly List<string> _drawn = [];

    [Fact]
    public void Renderers_are_sorted_by_layer_then_order_then_depth_then_age()
    {
        using var game = Start();
        SortingLayers.Define("Ground", "Default", "Over");
        var far = Spawn(game, "far", depth: 5);
        var near = Spawn(game, "near", depth: 1);
        var twin = Spawn(game, "twin", depth: 1);
        var high = Spawn(game, "high", depth: 9, order: 1);
        var ground = Spawn(game, "ground", layer: "Ground", order: 99);
        Spawn(game, "over", layer: "Over", order: -5, depth: 50);
        // The greatest depth is drawn first, so far (5) precedes near (1), and twin follows near
        // because it was spawned later. The layer outweighs the order 99 of ground.
        Assert.Equal("ground far near twin high over", Drawn(game));

        near.Owner.Transform.Depth = 8;
        ground.SortingLayer = "Over";
        high.Order = -1;
        Assert.Equal("high near far twin over ground", Drawn(game));
        Assert.True(far.IsOver(near));
        Assert.False(far.IsOver(twin));

        far.Owner.Active = false;
        twin.Enabled = false;
        Assert.Equal("high near over ground", Drawn(game));
        far.Owner.Active = twin.Enabled = true;
        Assert.Equal("high near far twin over ground", Drawn(game));
    }

    [Fact]
    public void Many_moving_renderers_stay_sorted()
    {
        using var game = Start();
        var all = Enumerable.Range(0, 300).Select(i => Spawn(game, $"{i}", depth: Dice.Float(0, 50))).ToList();
        for (var round = 0; round < 5; round++)
        {
            foreach (var moving in all) moving.Owner.Transform.Depth += Dice.Float(-1, 1);
            // Equal depths fall back to the order of spawning, which is the index in the list.
            var expected = all.OrderByDescending(r => r.Owner.Transform.WorldDepth).ThenBy(all.IndexOf).Select(r => r.Owner.Name);
            Assert.Equal(string.Join(' ', expected), Drawn(game));
        }
    }

    [Fact]
    public void All_parts_of_a_sorting_group_are_drawn_directly_after_each_other()
    {
        using var game = Start();
        var cat = new SceneObject("cat") { Components = { new SortingGroup() } };
        cat.Transform.Depth = 4;
        game.Spawn(cat);
        var tail = Spawn(game, "tail", parent: cat, depth: 100);
        Spawn(game, "head", parent: cat, order: 3);
        var wall = Spawn(game, "wall", depth: 6);
        Spawn(game, "bush", depth: 2);
        // The group is placed by the depth 4 of the cat; the 100 of the tail only counts inside
        // it.
        Assert.Equal("wall tail head bush", Drawn(game));
        Assert.True(tail.IsOver(wall));

        cat.Transform.Depth = 1;
        Assert.Equal("wall bush tail head", Drawn(game));

        tail.Owner.SetParent(null, keepWorld: true);
        Assert.Equal("tail wall bush head", Drawn(game));

        cat.Get<SortingGroup>()!.Enabled = false;
        Assert.Equal("tail wall bush head", Drawn(game));
        // An active group would keep the head with the cat, below the wall. On its own, the head
        // ties with the wall at order 3, and the wall, being farther away, is drawn first.
        wall.Order = 3;
        Assert.Equal("tail bush wall head", Drawn(game));
    }

    [Fact]
    public void A_camera_only_draws_its_visible_layers_and_the_objects_in_its_view()
    {
        using var game = Start();
        var camera = Scenes.Find<Camera>()!;
        Spawn(game, "a").Layer = 1;
        Spawn(game, "b").Layer = 2;
        var third = Spawn(game, "c");
        third.Size = 1;
        // Bits 0 and 2 are set, so a in layer 1 is left out.
        camera.VisibleLayers = 0b101;
        Assert.Equal("b c", Drawn(game));
        third.Owner.Position = new Vector2(100, 0);
        Assert.Equal("b", Drawn(game));
    }

    private static HeadlessGame Start()
    {
        var game = new HeadlessGame(width: 64, height: 64);
        game.Spawn(new SceneObject("Camera") { Components = { new Camera() } });
        return game;
    }

    private TestRenderer Spawn(HeadlessGame game, string name, string layer = "Default", int order = 0, float depth = 0,
        SceneObject? parent = null)
    {
        var sceneObject = new SceneObject(name);
        sceneObject.Transform.Depth = depth;
        // The values are set before the object enters the game or joins its parent.
        var renderer = sceneObject.Add<TestRenderer>(n => (n.SortingLayer, n.Order, n.Drawn) = (layer, order, _drawn));
        if (parent == null) game.Spawn(sceneObject);
        else parent.Children.Add(sceneObject);
        return renderer;
    }

    private string Drawn(HeadlessGame game)
    {
        _drawn.Clear();
        game.TakeScreenshot().Dispose();
        return string.Join(' ', _drawn);
    }

    private sealed class TestRenderer : Renderer
    {
        internal List<string> Drawn { get; set; } = [];

        internal float Size { get; set; }

        public override void Draw(Painter painter, in Matrix3x2 worldToPixels) => Drawn.Add(Owner.Name);

        /// <summary>
        /// With Size 1, the extent is a square from -1 to 1 around the object, moved into the
        /// world. Without a size, there is no extent to compare with the view.
        /// </summary>
        protected override RectF? MeasureExtent() =>
            Size > 0 ? new RectF(new Vector2(-Size), new Vector2(Size)).Transform(Owner.Transform.LocalToWorld) : null;
    }
}
