namespace Fernhallow.Tests;

public sealed class BuildingTapTests : VillageGame
{
    private static Vector2 At(BuildingObject building, float up) => building.Owner.Transform.WorldPosition + new Vector2(0, up);

    private static BuildingObject? Tapped(Vector2 world) => TapArea.At(Camera.Main!.ToScreen(world))?.Owner.Get<BuildingObject>();

    [Fact]
    public void A_tap_reaches_the_building_that_is_visible_at_that_point()
    {
        PlaceBuilding("bakery.building", new Vector3Int(4, 2)); // right behind the great tree, where older maps had plots
        var (tree, house) = (Building(BuildingIds.GreatTree), Building("bakery.building"));
        Assert.Equal(tree, Tapped(At(tree, 0.3f)));
        Assert.Equal(tree, Tapped(At(tree, 1.9f))); // taps the top of the great tree
        Assert.Null(Tapped(At(tree, 2.6f) + new Vector2(-1.2f, 0)));
        Assert.Equal(tree, Tapped(At(house, 0.1f)));
        Assert.Equal(house, Tapped(At(house, 0.8f))); // the roof of the bakery is visible above the great tree

        Builder.IsBuildingMode = true; // the great tree is transparent while the player places a building
        Game.Run(0.5f);
        Assert.Equal(house, Tapped(At(house, 0.1f)));
    }
}
