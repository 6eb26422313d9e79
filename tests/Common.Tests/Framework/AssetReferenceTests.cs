/*
 * Checks how assets are looked up by ID, type and category, and how the index is built from
 * several sources. The first test registers a small data set of its own, while the second adds a
 * source to the regular content to provoke ID clashes. Expected log messages are announced to the
 * game before the call that causes them.
 */
namespace Fernhallow.Tests;

public class AssetReferenceTests
{
    private sealed class Hat : AssetReference
    {
        /// <summary>
        /// The default makes any two new hats clash, and the setter lets a test take an ID that is
        /// already in use.
        /// </summary>
        public override string ID { get; set; } = "hat";

        public override bool ValidateAsset() => true;
    }

    [Fact]
    public void An_asset_is_found_by_its_id_or_type_or_category()
    {
        using var game = new HeadlessGame();
        var (hat, mill) = (new Hat(), new PlaceableObjectData { ID = "mill" });
        // Registered before Instance is read, so that the manager finds this data.
        Resources.Register("AssetReferencesData", () => new AssetReferencesData(
            [new CategoryAssetReferences("Clothes", [hat]), new CategoryAssetReferences("TaskBuilding", [mill])]));
        var manager = AssetReferencesManager.Instance;
        Assert.Same(mill, manager.GetAssetReference("mill"));
        Assert.Equal([mill], manager.GetAssetsByType<PlaceableObjectData>());
        Assert.Equal([mill], manager.ReferencesData.GetAssetReferencesByCategory("TaskBuilding"));
        // Category names are case-sensitive, and an unknown one gives an empty result, not null.
        Assert.Empty(manager.ReferencesData.GetAssetReferencesByCategory("taskbuilding"));
        // The existence check logs nothing; only the lookup below reports the missing ID and
        // returns null.
        Assert.False(manager.ExistAssetReference("barn"));
        game.Expect("doesnt contain reference for: barn");
        Assert.Null(manager.GetAssetReference("barn"));

        game.Expect("has no ID");
        game.Expect("has no Pool Key");
        Assert.False(new PlaceableObjectData().ValidateAsset());
    }

    [Fact]
    public void Each_source_adds_its_assets_and_duplicate_ids_are_rejected()
    {
        using var game = new HeadlessGame();
        GameSetup.RegisterContent();
        // Of the three hats only the first survives: the second repeats its ID, and the third
        // takes the ID of a building from the registered content, which keeps its place.
        Func<IEnumerable<CategoryAssetReferences>> source = static () =>
            [new("Hats", [new Hat(), new Hat(), new Hat { ID = "vado.tree" }])];
        AssetReferencesData.Sources.Add(source);
        try
        {
            game.Expect("two assets \"hat\"");
            game.Expect("two assets \"vado.tree\"");
            var data = AssetReferencesData.Instance!;
            Assert.Single(data.GetAssetReferencesByCategory("Hats"));
            Assert.IsType<BuildingData>(data.IndexedAssetsById["vado.tree"]);
            Assert.NotEmpty(data.GetAssetReferencesByType<AvatarHairStyleData>());
        }
        finally
        {
            // The list of sources is static, so a source left in it would add its clashes to later
            // tests.
            AssetReferencesData.Sources.Remove(source);
        }
    }
}
