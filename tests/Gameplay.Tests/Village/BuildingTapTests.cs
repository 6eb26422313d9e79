namespace Fernhallow.Tests;

public sealed class BuildingTapTests : VillageGame
{
    private static Vector2 At(BuildingObject building, float up) => building.Owner.Transform.WorldPosition + new Vector2(0, up);

    private static BuildingObject? Tapped(Vector2 world) => TapArea.At(Camera.Main!.ToScreen(world))?.Owner.Get<BuildingObject>();

    [Fact]
    public void What_is_seen_of_a_building_takes_the_tap()
    {
        PlaceBuilding("bakery.building", new Vector3Int(4, 2)); // right behind it, where older villages had plots
        var (tree, house) = (Building(BuildingIds.GreatTree), Building("bakery.building"));
        Assert.Equal(tree, Tapped(At(tree, 0.3f)));
        Assert.Equal(tree, Tapped(At(tree, 1.9f))); // the top of its crown
        Assert.Null(Tapped(At(tree, 2.6f) + new Vector2(-1.2f, 0)));
        Assert.Equal(tree, Tapped(At(house, 0.1f)));
        Assert.Equal(house, Tapped(At(house, 0.8f))); // the roof looks out

        Builder.IsBuildingMode = true; // the crown lets one see what stands behind it
        Game.Run(0.5f);
        Assert.Equal(house, Tapped(At(house, 0.1f)));
    }
}
