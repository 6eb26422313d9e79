/*
 * Loads the list of region names from the resource "RegionDatabase/RegionDatabase" through Find,
 * which both properties call anew on each read. Exist tests for it silently, whereas Instance logs
 * an error before it returns null.
 */
namespace Fernhallow;

/// <summary>Names of the regions to which story scenes belong.</summary>
public sealed class NRegionDatabase : DataAsset
{
    private const string Asset = "RegionDatabase";

    public List<string> regionNames { get; init; } = [];

    public static bool Exist => Find() != null;

    public static NRegionDatabase? Instance
    {
        get
        {
            var found = Find();
            if (found == null) Log.Error($"{Asset} doesn't exist in Assets/Resources/{Asset}/{Asset}.asset");
            return found;
        }
    }

    private static NRegionDatabase? Find() => Resources.Load<NRegionDatabase>($"{Asset}/{Asset}");
}
