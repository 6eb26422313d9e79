/*
 * Tests the order in which sprites are drawn: how SortingController turns the pivot of an object
 * into a depth, how it spreads the parts of a house over small depth steps, and how a walker
 * changes places with a house. Most tests call UpdateSorting directly; the last one lets the game
 * do it with each step. A smaller depth is nearer to the viewer.
 */
namespace Fernhallow.Tests;

public sealed class SortingTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Makes an object with a sprite and the given parts below it, so calls can be nested to build
    /// a hierarchy.
    /// </summary>
    private static SceneObject Part(string name, params SceneObject[] below) =>
        new(name) { Components = { new SpriteRenderer() }, Children = { below } };

    /// <summary>
    /// With the pivot at (3, -2), the first case gives y itself, and the second adds 3 × 0.0001 to
    /// it, which is -1.9997. The rotated pivot (1, 0) gives the square root of 2. A value that the
    /// enum doesn't define leaves the depth of 5 as it was.
    /// </summary>
    [Theory]
    [InlineData(SortingType.ConvertYtoZ, 3, -2, -2)]
    [InlineData(SortingType.ConvertYtoZusingXoffset, 3, -2, -1.9997f)]
    [InlineData(SortingType.ConvertAddingRotation, 1, 0, 1.41421f)]
    [InlineData((SortingType)9, 3, -2, 5)]
    public void The_pivot_of_an_object_determines_its_depth(SortingType type, float x, float y, float depth)
    {
        var sorting = new SortingController { sortingType = type, PivotOffset = new Vector2(x, y) };
        var house = _game.Spawn(new SceneObject("house") { Components = { sorting } });
        house.Transform.Depth = 5;
        sorting.UpdateSorting();
        Assert.Equal(5, house.Transform.WorldDepth); // without a root transform, the depth doesn't change
        sorting.rootTransform = house.Transform;
        sorting.UpdateSorting();
        Assert.Equal(depth, house.Transform.WorldDepth, 0.00001f);
    }

    [Fact]
    public void Parts_are_drawn_in_hierarchy_order_and_share_one_sorting_order()
    {
        var sorting = new SortingController { SortingOrder = 7 };
        var house = _game.Spawn(new SceneObject("house")
        { Components = { sorting }, Children = { Part("wall", Part("door")), Part("roof", Part("chimney")) } });
        sorting.UpdateSorting();
        var parts = house.GetBelow<SpriteRenderer>();
        // Each part lies 0.0001 nearer than the one before, so negating and multiplying by 10000
        // gives 1 to 4. The order is wall, door, roof, chimney: children follow their parent
        // before its next sibling. Rounding removes the error of the small floats.
        Assert.Equal([1, 2, 3, 4], parts.Select(static p => (int)MathF.Round(-p.Owner.Transform.WorldDepth * 10000)));
        Assert.All(parts, static p => Assert.Equal(7, p.Order));
    }

    [Fact]
    public void A_walker_is_drawn_behind_a_house_and_then_in_front_of_it()
    {
        var sorting = new SortingController { initializeOnStart = true };
        var house = _game.Spawn(new SceneObject("house")
        { Position = new Vector2(0, 1), Components = { sorting, new SpriteRenderer() } }).Get<SpriteRenderer>()!;
        // The root is known only after spawning. It has to be set before the first step, as
        // sorting without a root leaves the depth alone.
        sorting.rootTransform = house.Owner.Transform;
        var walker = _game.Spawn(new SceneObject("walker")
        { Position = new Vector2(0, 2), Components = { new SortedByFoot(), new SpriteRenderer() } }).Get<SpriteRenderer>()!;
        _game.Step();
        Assert.True(house.IsOver(walker));
        // Moves the walker from y = 2, above the house at y = 1, to y = 0.5 below it, so that the
        // order reverses.
        walker.Owner.Position = new Vector2(0, 0.5f);
        _game.Step();
        Assert.True(walker.IsOver(house));
    }
}
