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

    /// <summary>Whoever needs a page whose name begins like this has to wait for it, as in a game that has just begun.</summary>
    internal static void Forget(string pages)
    {
        foreach (var page in Resources.LoadAll<Picture>("").Select(static p => p.Page).OfType<AtlasPage>().Distinct())
        {
            if (page.Name.StartsWith(pages, StringComparison.Ordinal)) page.Release();
        }
    }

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
        var missing = drawn.Select(static q => q.Page).Where(static p => !p.IsLoaded).ToHashSet();
        Lost.UnionWith(missing.Where(_shown.Contains).Select(static p => p.Name));
        _shown = [.. drawn.Select(static q => q.Page).Except(missing).Select(Whole).Where(static p => p.IsLoaded)];
        IsComplete = missing.Count == 0;
    }

    /// <summary>A picture that was cut out has a page with its own name.</summary>
    private static AtlasPage Whole(AtlasPage page) => Resources.Load<Picture>(page.Name)?.Page ?? page;
}
