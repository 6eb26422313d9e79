using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Draws thousands of sprites that rarely change, such as the ground. They are arranged once for each atlas page, and then drawn together.
/// </summary>
public sealed class TileLayer : Renderer, IHasTint, IHasOpacity
{
    private readonly List<(Sprite Picture, Vector2 At, bool FlipX)> _tiles = [];
    private readonly List<Mesh> _meshes = [];
    private SKPaint? _layerPaint;
    private bool _isDirty;

    public Color Tint
    {
        get;
        set
        {
            field = value;
            InvalidateContent();
        }
    } = Color.White;

    public float Opacity { get => Tint.A; set => Tint = Tint with { A = value }; }

    /// <summary>Light that shines on the tiles.</summary>
    public Light Light { get; init; } = Lights.World;

    /// <summary>
    /// Adds a sprite with its pivot at a position of this object. Later sprites cover earlier ones of the same atlas page.
    /// </summary>
    public void Add(Sprite sprite, Vector2 position, bool flipX = false)
    {
        _tiles.Add((sprite, position, flipX));
        _isDirty = true;
        InvalidateExtent();
    }

    public void Clear()
    {
        _tiles.Clear();
        _isDirty = true;
        InvalidateExtent();
    }

    public override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        if (_isDirty) LayOut();
        var tint = Tint * Light.Tint;
        var opacity = tint.A * painter.Opacity;
        if (opacity <= 0) return;
        var canvas = painter.OpenCanvas(Owner.Transform.LocalToWorld * worldToPixels, Vector2.Zero);
        if (opacity < 1)
        {
            // The tiles are drawn as one layer, because they overlap. If each tile were transparent itself, the edges would be visible.
            (_layerPaint ??= new SKPaint()).Color = SKColors.Black.WithAlpha(Color.ToByte(opacity));
            canvas.SaveLayer(_layerPaint);
        }
        foreach (var mesh in _meshes) mesh.SetTint(tint with { A = 1 });
        if (opacity < 1) DrawAll(canvas);
        else painter.DrawInParallel(canvas, DrawAll);
        foreach (var mesh in _meshes) mesh.SetTint(Color.White); // removes the tint, because other code uses the same paint
        if (opacity < 1) canvas.Restore();
        painter.CloseCanvas();
    }

    private void DrawAll(SKCanvas canvas)
    {
        var view = canvas.LocalClipBounds;
        foreach (var mesh in _meshes)
        {
            if (mesh.Extent.IntersectsWith(view)) mesh.Draw(canvas);
        }
    }

    protected override RectF? MeasureExtent()
    {
        RectF? all = null;
        foreach (var (picture, at, _) in _tiles)
        {
            var reach = new Vector2(MathF.Max(picture.Size.X, picture.Size.Y) / picture.PixelsPerUnit);
            all = all is { } box ? new RectF(Vector2.Min(box.Min, at - reach), Vector2.Max(box.Max, at + reach))
                : new RectF(at - reach, at + reach);
        }
        return all?.Transform(Owner.Transform.LocalToWorld) ?? default(RectF);
    }

    private void LayOut()
    {
        foreach (var mesh in _meshes) mesh.Dispose();
        _meshes.Clear();
        _isDirty = false;
        foreach (var page in _tiles.Where(t => t.Picture.Page != null).GroupBy(t => t.Picture.Page!))
        {
            foreach (var part in page.Chunk(Mesh.MaxTiles)) _meshes.Add(new Mesh(page.Key, part));
        }
    }

    /// <summary>Arranged tiles of one atlas page, with y downwards.</summary>
    private sealed class Mesh : IDisposable
    {
        internal const int MaxTiles = 1024;

        private readonly AtlasPage _page;
        private readonly QuadMesh _quads = new();
        private SKPaint? _paint;

        internal Mesh(AtlasPage page, (Sprite Picture, Vector2 At, bool FlipX)[] tiles)
        {
            var points = new SKPoint[tiles.Length * 4];
            var from = new SKPoint[tiles.Length * 4];
            for (var i = 0; i < tiles.Length; i++)
            {
                var (picture, at, flip) = tiles[i];
                var box = picture.Trimmed;
                var unit = 1 / picture.PixelsPerUnit;
                var (left, right) = flip ? (-box.Min.X, -box.Max.X) : (box.Min.X, box.Max.X);
                var (x0, x1, y0, y1) = (at.X + left * unit, at.X + right * unit, -at.Y - box.Max.Y * unit, -at.Y - box.Min.Y * unit);
                (points[i * 4], points[i * 4 + 1], points[i * 4 + 2], points[i * 4 + 3]) = (
                    new(x0, y0), new(x1, y0), new(x0, y1), new(x1, y1));
                var r = picture.Region;
                (from[i * 4], from[i * 4 + 1], from[i * 4 + 2], from[i * 4 + 3]) =
                    (new(r.Left, r.Top), new(r.Right, r.Top), new(r.Left, r.Bottom), new(r.Right, r.Bottom));
            }
            Extent = new SKRect(points.Min(p => p.X), points.Min(p => p.Y), points.Max(p => p.X), points.Max(p => p.Y));
            _page = page;
            _quads.Set(points, from, []);
        }

        internal SKRect Extent { get; }

        /// <summary>
        /// Sets the colour of the tiles. This also reads the pixels of the page again, because they may have been released.
        /// </summary>
        internal void SetTint(Color tint)
        {
            _paint = VertexBatch.Paint(_page);
            if (_paint != null) TintFilters.Apply(_paint, tint);
        }

        internal void Draw(SKCanvas canvas)
        {
            if (_paint != null) _quads.Draw(canvas, SKBlendMode.Modulate, _paint);
        }

        public void Dispose() => _quads.Dispose();
    }
}
