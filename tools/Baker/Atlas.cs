/*
 * Turns baked sprites into PNG pages and a sorted list of where each sprite lies. Write groups the
 * sprites by page name, Pack gives them places, and Hash names each page after its content, so
 * Draw only has to run for pages that aren't complete on disk yet. Files that no longer belong to
 * the atlas are deleted before the list is written.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using SkiaSharp;

namespace Fernhallow.Tools;

/// <summary>Packs sprites into the pages of the texture atlas, and lists them in "atlas.tsv", one sprite in each line.</summary>
internal static class Atlas
{
    private const int PageSize = 4096; // few large pages, because sprites of the same page can be drawn in one call
    private const int Padding = 8; // mipmaps mix neighbouring pixels of a page

    /// <summary>
    /// 4096 * 4096 pixels of 4 bytes are 64 MB, so four pages need up to 256 MB at a time.
    /// </summary>
    private const int MaxParallelPages = 4; // a page takes up to 64 MB while it is drawn

    private const string List = "atlas.tsv";

    /// <summary>The last bytes of every PNG file.</summary>
    private static readonly byte[] _pngEnd = [0, 0, 0, 0, .. "IEND"u8, 0xAE, 0x42, 0x60, 0x82];

    private sealed record Place(BakedSprite Picture, int X, int Y);

    /// <summary>
    /// Returns the number of pages, including those that were already there. The folder must belong
    /// to the atlas alone, because every other file directly in it is deleted.
    /// </summary>
    internal static int Write(List<BakedSprite> pictures, string folder)
    {
        var lines = new List<string>();
        var files = new HashSet<string> { List };
        var work = new List<(string File, List<Place> Places, int Width, int Height)>();
        foreach (var group in pictures.GroupBy(static p => p.Pages).OrderBy(static g => g.Key, StringComparer.Ordinal))
        {
            foreach (var page in Pack([.. group]))
            {
                // Crops the page to the sprites on it, so a nearly empty last page stays small.
                var width = page.Max(static p => p.X + p.Picture.Width);
                var height = page.Max(static p => p.Y + p.Picture.Height);
                var file = $"{group.Key}-{Hash(page)}.png";
                files.Add(file);
                work.Add((file, page, width, height));
                lines.AddRange(page.Select(p => string.Create(CultureInfo.InvariantCulture,
                    $"{p.Picture.Facts}\t{file}\t{p.X} {p.Y} {p.Picture.Width} {p.Picture.Height}\t{p.Picture.Left} {p.Picture.Top}\t{p.Picture.Scale}")));
            }
        }
        // Pages can be drawn in parallel, because each has its own file and bitmap and the places
        // are no longer changed.
        Parallel.ForEach(work, new ParallelOptions { MaxDegreeOfParallelism = Math.Min(MaxParallelPages, Environment.ProcessorCount) }, page =>
        {
            var path = Path.Combine(folder, page.File);
            if (!IsComplete(path)) Draw(page.Places, page.Width, page.Height, path);
        });
        foreach (var old in Directory.GetFiles(folder).Where(f => !files.Contains(Path.GetFileName(f)))) File.Delete(old);
        // Ordinal order makes the list independent of the order of pages and of the culture of the
        // computer.
        lines.Sort(StringComparer.Ordinal);
        BuildOutput.Write(Path.Combine(folder, List), lines);
        return work.Count;
    }

    /// <summary>
    /// Arranges sprites in rows, the tallest first. Shadows and whole drawings come last. The village never draws them between the parts of
    /// other drawings, so they cause few additional draw calls even on another page.
    /// </summary>
    private static List<List<Place>> Pack(List<BakedSprite> pictures)
    {
        var pages = new List<List<Place>>();
        // The next free position, and the height of the current row with its padding.
        var (x, y, row) = (0, 0, 0);
        List<Place>? page = null;
        var placed = new Dictionary<string, (List<Place> Page, int X, int Y)>();
        // False sorts before true, so sprites drawn apart come last. The comparison of Facts
        // settles equal heights, which keeps places, and with them file names, the same from run
        // to run.
        foreach (var picture in pictures.OrderBy(IsDrawnApart)
            .ThenByDescending(static p => p.Height).ThenBy(static p => p.Facts, StringComparer.Ordinal))
        {
            // The width belongs to the key, because the same bytes could also form a picture of
            // another shape.
            var pixelHash = $"{picture.Width} {picture.PixelHash}";
            // Sprites with equal pixels share one place, even if it is on an earlier page; each
            // still gets its own line in the list.
            if (placed.TryGetValue(pixelHash, out var twin))
            {
                twin.Page.Add(new Place(picture, twin.X, twin.Y));
                continue;
            }
            // At x = 4000, a sprite 200 wide would end at 4200, beyond 4096, so it starts a new
            // row below the tallest sprite of this one.
            if (page != null && x + picture.Width > PageSize) (x, y, row) = (0, y + row, 0);
            // A sprite taller than a page still gets a place, at the corner of a new page, and
            // Write then makes that page as large as needed.
            if (page == null || (y + picture.Height > PageSize && page.Count > 0))
            {
                pages.Add(page = []);
                (x, y, row) = (0, 0, 0);
            }
            page.Add(new Place(picture, x, y));
            placed[pixelHash] = (page, x, y);
            x += picture.Width + Padding;
            row = Math.Max(row, picture.Height + Padding);
        }
        return pages;
    }

    /// <summary>
    /// The name is the first column of Facts, so Facts must contain a tab; without one, the slice
    /// throws.
    /// </summary>
    private static bool IsDrawnApart(BakedSprite picture)
    {
        var name = picture.Facts.AsSpan(0, picture.Facts.IndexOf('\t'));
        return !name.Contains('/') || name.EndsWith("/shadow", StringComparison.Ordinal);
    }

    /// <summary>
    /// Covers the places, sizes and pixels, but not Facts: a new pivot alone changes the list and
    /// not the page. The drawing and the PNG settings aren't covered either, so changing them
    /// doesn't redraw complete pages.
    /// </summary>
    private static string Hash(List<Place> page)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var (picture, x, y) in page)
        {
            hash.AppendData(
                Encoding.UTF8.GetBytes(
                string.Create(CultureInfo.InvariantCulture, $"{x} {y} {picture.Width} {picture.Height} {picture.PixelHash} ")));
        }
        return Convert.ToHexString(hash.GetHashAndReset())[..12].ToLowerInvariant();
    }

    private static void Draw(List<Place> page, int width, int height, string path)
    {
        // A bitmap needs at least one pixel, even if all sprites of the page are empty.
        using var bitmap = new SKBitmap(BakedSprite.Info(Math.Max(1, width), Math.Max(1, height)));
        // Sprites are written straight into the memory of the bitmap. It is cleared first, so that
        // the gaps between them are transparent.
        var target = MemoryMarshal.CreateSpan(ref MemoryMarshal.GetReference(bitmap.GetPixelSpan()), bitmap.ByteCount);
        target.Clear();
        foreach (var (picture, x, y) in page)
        {
            // A row of the page is width * 4 bytes long, with one byte for each of the four
            // channels.
            picture.Draw(target, width * 4, x, y);
        }
        using var pixels = bitmap.PeekPixels();
        using var png = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 4));
        BuildOutput.Write(path, into => into.Write(png!.Span));
    }

    /// <summary>
    /// The name already vouches for the content, so only the end is checked: a file that was cut
    /// short lacks these bytes and is drawn again.
    /// </summary>
    private static bool IsComplete(string page) => File.Exists(page) && File.ReadAllBytes(page).AsSpan().EndsWith(_pngEnd);
}
