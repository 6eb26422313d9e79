namespace Fernhallow;

/// <summary>Ids of the buildings that the code refers to. All other buildings are defined only in their table.</summary>
public static class BuildingIds
{
    /// <summary>The great tree, which stands in every village from the start.</summary>
    public const string GreatTree = "vado.tree";

    public const string CarrotFarm = "carrots.specialbuilding";
    public const string ClothesStore = "clothes.store";
    public const string GemMine = "gems.specialbuilding";
    public const string NoticeBoard = "dailytasks.specialbuilding";
    public const string StyleStore = "styles.store";

    /// <summary>The tool shed, where the player upgrades goods.</summary>
    public const string ToolShed = "resources.upgrade";

    /// <summary>House that the player places during the main tutorial.</summary>
    public const string FirstHouse = "lumberjack.building";

    /// <summary>Bench that the player places during the main tutorial.</summary>
    public const string FirstBench = "bench.rest";
}
