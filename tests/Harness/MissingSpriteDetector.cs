using Fernhallow.Engine;

namespace Fernhallow.Tests;

/// <summary>Looks for pictures that vanish while they are on the screen, as the page goes that holds them. As long as it does, pages come
/// and go as they do in a window.</summary>
internal sealed class MissingSpriteDetector : IDisposable
{
    private HashSet<AtlasPage> _shown = [];

    internal MissingSpriteDetector() => AtlasPage.EvictionEnabled = true;

    /// <summary>Names of their pages.</summary>
    internal SortedSet<string> MissingPages { get; } = new(StringComparer.Ordinal);

    /// <summary>Whether all that the last frame wanted to show was there: seldom pages come a moment later.</summary>
    internal bool IsComplete { get; private set; }

    public void Dispose() => AtlasPage.EvictionEnabled = false;

    /// <summary>Whoever needs a page whose name begins like this has to wait for it, as in a game that has just begun.</summary>
    internal static void UnloadPages(string pages)
    {
        foreach (var page in Resources.LoadAll<Sprite>("").Select(static p => p.Page).OfType<AtlasPage>().Distinct())
        {
            if (page.Name.StartsWith(pages, StringComparison.Ordinal)) page.Release();
        }
    }

    /// <summary>Draws in memory, but as a graphics card does: without the copies that would hide what has gone.</summary>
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

    /// <summary>A picture that was cut out has a page with its own name.</summary>
    private static AtlasPage SourcePage(AtlasPage page) => Resources.Load<Sprite>(page.Name)?.Page ?? page;
}
