namespace Fernhallow.Online;

/// <summary>Shows other games.</summary>
[Seam("fetching the items and showing them")]
public sealed class CrossPromoManager
{
    public static CrossPromoManager Instance { get; } = new();

    /// <returns>Whether there was something to show.</returns>
    public bool ShowFullscreen(SceneObject? newParent) => false;
}
