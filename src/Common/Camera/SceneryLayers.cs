namespace Fernhallow;

/// <summary>The sorting layers of the village, from the back to the front.</summary>
public static class SceneryLayers
{
    public const string Ground = "Ground";
    public const string Shadows = "Shadows";

    /// <summary>Petals, clouds and their shadows pass over everything that stands.</summary>
    public const string Overhead = "Glow";

    public const string UI = "UI";
    public const string OverUI = "OverUI";

    public static void Define() => SortingLayers.Define(Ground, Shadows, SortingLayers.Default, Overhead, UI, OverUI);
}
