namespace Fernhallow;

/// <summary>The buildings that code asks for by name; all others are known to their table alone.</summary>
public static class BuildingIds
{
    /// <summary>Every village begins around it.</summary>
    public const string GreatTree = "vado.tree";

    public const string CarrotFarm = "carrots.specialbuilding";
    public const string ClothesStore = "clothes.store";
    public const string GemMine = "gems.specialbuilding";
    public const string NoticeBoard = "dailytasks.specialbuilding";
    public const string StyleStore = "styles.store";

    /// <summary>Where goods are made better.</summary>
    public const string ToolShed = "resources.upgrade";

    /// <summary>The first play leads to these two.</summary>
    public const string FirstHouse = "lumberjack.building";

    /// <inheritdoc cref="FirstHouse"/>
    public const string FirstBench = "bench.rest";
}
