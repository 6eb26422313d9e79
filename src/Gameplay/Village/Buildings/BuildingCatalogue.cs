/*
 * Builds the building definitions from table rows and registers one template per row. Register
 * adds Read as a source of AssetReferencesData, and a template looks its building up there only
 * when it is composed, so that data must be loaded by then. Read goes through the rows twice:
 * first it makes and groups the buildings, then it links them to each other. TemplateOf gives the
 * path on both sides, so that BuildingPrefab names the registered template.
 */
namespace Fernhallow;

/// <summary>Reads all kinds of buildings from their table, in the order in which the store lists them.</summary>
public static class BuildingCatalogue
{
    private const string Table = "buildings";

    internal static void Register()
    {
        AssetReferencesData.Sources.Add(Read);
        foreach (var row in TableFile.Read(Table))
        {
            var id = row.Text("id");
            Resources.Register(new Template(
                TemplateOf(id), () => BuildingTemplate.Compose((BuildingData)AssetReferencesData.Instance!.IndexedAssetsById[id])));
        }
    }

    private static string TemplateOf(string id) => "Buildings/" + id;

    private static List<CategoryAssetReferences> Read()
    {
        // Buildings with the same resource id share one BuildingResourceData object, so a change
        // to it shows in all of them. Ids are case-sensitive, and a duplicate id in this table
        // throws.
        var resources = TableFile.Read("resources").ToDictionary(static r => r.Text("id"), Resource, StringComparer.Ordinal);
        var characters = Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!;
        var categories = new List<CategoryAssetReferences>();
        var known = new Dictionary<string, BuildingData>(StringComparer.Ordinal);
        var rows = TableFile.Read(Table);
        foreach (var row in rows)
        {
            var building = Make(row);
            known.TryAdd(building.ID, building);
            // An empty cell leaves the property null, and so does an id that the resource table
            // lacks.
            if (row.Text("resource") is { Length: > 0 } resource) building.BuildingResourceData = resources.GetValueOrDefault(resource);
            if (row.Text("character") is { Length: > 0 } character) building.CharacterToGive = characters.GetCharacterByID(character);
            var category = row.Text("category");
            // Categories keep the order of their first rows: rows of A, B and A give A with two
            // buildings, then B with one.
            var list = categories.Find(c => c.category == category);
            if (list == null) categories.Add(list = new CategoryAssetReferences(category, []));
            list.assetReferences.Add(building);
        }
        foreach (var row in rows)
        {
            // Buildings can refer to each other, so these references are set after all buildings have been read.
            var building = known[row.Text("id")];
            // An id that matches no building gives null, as if no building were needed.
            building.NeededBuilding = known.GetValueOrDefault(row.Text("needed"));
            if (building is ConstructionBuildingData site) site.BuildingToConstruct = known.GetValueOrDefault(row.Text("constructs"));
        }
        return categories;
    }

    private static BuildingData Make(TableRow row)
    {
        var drawing = row.Text("drawing");
        var kind = row.Text("kind");
        // Any other kind, even a misspelt one, becomes a plain BuildingData with price 0 and type
        // None.
        BuildingData building = kind switch
        {
            "Task" => new TaskBuilding { Drawing = drawing },
            "Rest" => new RestStationData { Drawing = drawing, Spots = Spots(row.Text("id")) },
            "Special" => new SpecialBuildingData { Drawing = drawing },
            "Essential" => new EssentialBuildingData { Drawing = drawing },
            "Construction" => new ConstructionBuildingData
            {
                Drawing = drawing, SecondsToBuild = row.Int("seconds"),
                ClaimFlowchartPrefab = new TemplateReference($"{FlowchartFile.Folder}/{row.Text("id")}"),
            },
            _ => new BuildingData { Drawing = drawing },
        };
        building.ID = building.Name = row.Text("id");
        building.MyPoolKey = building.ID;
        building.BuildingPrefab = new TemplateReference(TemplateOf(building.ID));
        building.Size = new Vector2Int(row.Int("width"), row.Int("depth"));
        // Dots become underscores: "gems.specialbuilding" gives "BUILDING_GEMS_SPECIALBUILDING".
        building.BuildingName = "BUILDING_" + building.ID.Replace('.', '_').ToUpperInvariant();
        building.TimesCanBeBought = row.Int("times");
        building.BuildingAnimationKeys = row.Text("animation");
        building.Sign = row.Text("sign");
        building.Sounds = row.Text("sounds").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // The badge of the store shows that the player can afford one of these buildings. Rest places are left out: they would keep the
        // badge lit while the player saves up for a house.
        building.CanBePurchased = kind is "Task" or "Special";
        // Essential and construction buildings derive from SpecialBuildingData, so they also read
        // an interaction and a window.
        if (building is not SpecialBuildingData special) return building;
        special.SpecialInteractableType = row.EnumValue<SpecialInteractableType>("interaction");
        special.UIToOpen = row.Text("window");
        return building;
    }

    /// <summary>
    /// Pairs x and y by position and stops at the shorter list: three x values and two y values
    /// give two spots. Without a row, the result is empty.
    /// </summary>
    private static Vector2[] Spots(string id) => TableFile.Read("rest-spots").FirstOrDefault(r => r.Text("id") == id) is { } row
        ? [.. row.Floats("x").Zip(row.Floats("y"), static (x, y) => new Vector2(x, y))] : [];

    private static BuildingResourceData Resource(TableRow row) => new()
    {
        Id = row.Text("id"),
        Name = row.Text("id"),
        Drawing = row.Text("drawing"),
        ResourceNameKey = "RESOURCE_" + row.Text("id").ToUpperInvariant(),
        UpgradeData = new ResourceUpgradeData
        {
            BaseSellCost = row.Int("sell"),
            SellCostMultiplier = row.Float("sellGrowth"),
            BaseUpgradeCost = row.Int("upgrade"),
            UpgradeCostMultiplier = row.Float("upgradeGrowth"),
            MaxLevel = row.Int("maxLevel"),
            IsFreeOnTutorial = row.Text("freeOnTutorial") == "TRUE",
        },
    };
}
