using Fernhallow.Engine;

namespace Fernhallow.Tests;

/// <summary>
/// Finds sprites that disappear from the screen because their texture atlas page was evicted. While a detector exists, pages are evicted
/// and loaded as in the real window; other tests keep all pages.
/// </summary>
internal sealed class MissingSpriteDetector : IDisposable
{
    private HashSet<AtlasPage> _shown = [];

    internal MissingSpriteDetector() => AtlasPage.EvictionEnabled = true;

    /// <summary>Names of the pages that disappeared while they were shown.</summary>
    internal SortedSet<string> MissingPages { get; } = new(StringComparer.Ordinal);

    /// <summary>
    /// Whether all sprites of the last frame were loaded. A page that is needed for the first time may come a moment later.
    /// </summary>
    internal bool IsComplete { get; private set; }

    public void Dispose() => AtlasPage.EvictionEnabled = false;

    /// <summary>Unloads all pages whose names begin with a text. They load again when they are needed, as after the game's start.</summary>
    internal static void UnloadPages(string prefix)
    {
        foreach (var page in Resources.LoadAll<Sprite>("").Select(static p => p.Page).OfType<AtlasPage>().Distinct())
        {
            if (page.Name.StartsWith(prefix, StringComparison.Ordinal)) page.Release();
        }
    }

    /// <summary>
    /// Draws the frame in memory without <see cref="ScaledSpriteCache"/>, as a graphics card does. Cached copies would hide a missing page.
    /// </summary>
    internal void CheckFrame(HeadlessGame game)
    {
        FramePainter.UsesScaledSpriteCache = false;
        CheckFrame(() => game.TakeScreenshot().Dispose());
        FramePainter.UsesScaledSpriteCache = true;
    }

    /// <param name="draw">Draws a frame.</param>
    internal void CheckFrame(Action draw)
    {
        var drawn = VertexBatch.RecordedQuads = [];
        draw();
        VertexBatch.RecordedQuads = null;
        var missing = drawn.Select(static q => q.Page).Where(static p => !p.IsLoaded).ToHashSet();
        MissingPages.UnionWith(missing.Where(_shown.Contains).Select(static p => p.Name));
        _shown = [.. drawn.Select(static q => q.Page).Except(missing).Select(SourcePage).Where(static p => p.IsLoaded)];
        IsComplete = missing.Count == 0;
    }

    /// <summary>
    /// A sprite that was cut out of another sprite has a page of its own, with the name of the original sprite. For such a page, returns
    /// the page of the original sprite; otherwise returns the page itself.
    /// </summary>
    private static AtlasPage SourcePage(AtlasPage page) => Resources.Load<Sprite>(page.Name)?.Page ?? page;
}
