using Fernhallow.Engine;

namespace Fernhallow.Tests;

/// <summary>Looks for pictures that vanish while they are on the screen, as the page goes that holds them. As long as it does, pages come
/// and go as they do in a window.</summary>
internal sealed class PictureWatch : IDisposable
{
    private HashSet<AtlasPage> _shown = [];

    internal PictureWatch() => AtlasPage.Passes = true;

    /// <summary>Names of their pages.</summary>
    internal SortedSet<string> Lost { get; } = new(StringComparer.Ordinal);

    /// <summary>Whether all that the last frame wanted to show was there: seldom pages come a moment later.</summary>
    internal bool IsComplete { get; private set; }

    public void Dispose() => AtlasPage.Passes = false;

    /// <summary>Draws in memory, but as a graphics card does: without the copies that would hide what has gone.</summary>
    internal void Look(HeadlessGame game)
    {
        FramePainter.UsesStamps = false;
        Look(() => game.Picture().Dispose());
        FramePainter.UsesStamps = true;
    }

    /// <param name="draw">Draws a frame.</param>
    internal void Look(Action draw)
    {
        var drawn = VertexBatch.Drawn = [];
        draw();
        VertexBatch.Drawn = null;
        var pages = drawn.Select(static q => q.Page).ToHashSet();
        Lost.UnionWith(pages.Where(p => !p.IsLoaded && _shown.Contains(p)).Select(static p => p.Name));
        _shown = [.. pages.Where(static p => p.IsLoaded)];
        IsComplete = _shown.Count == pages.Count;
    }
}
