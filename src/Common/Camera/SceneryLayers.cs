namespace Fernhallow;

/// <summary>The sorting layers of the village, from back to front.</summary>
public static class SceneryLayers
{
    public const string Ground = "Ground";
    public const string Shadows = "Shadows";

    /// <summary>Petals, clouds and the shadows of clouds, which pass over everything in the village.</summary>
    public const string Overhead = "Glow";

    public const string UI = "UI";
    public const string OverUI = "OverUI";

    public static void Define() => SortingLayers.Define(Ground, Shadows, SortingLayers.Default, Overhead, UI, OverUI);
}
