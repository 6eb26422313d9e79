using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>A shape that cuts sprites of the world: those that name it in <see cref="SpriteRenderer.Mask"/>.</summary>
public sealed class SpriteMask : Component
{
    private SKPath? _shape;

    /// <summary>Corners, in units around the object.</summary>
    public IReadOnlyList<Vector2> Vertices { get; private set; } = [];

    /// <summary>Three corners for each triangle, by their number.</summary>
    public IReadOnlyList<ushort> Triangles { get; private set; } = [];

    /// <exception cref="ArgumentException">A triangle is not whole, or names a corner that there isn't.</exception>
    public void Reshape(IReadOnlyList<Vector2> vertices, IReadOnlyList<ushort> triangles)
    {
        if (triangles.Count % 3 != 0 || triangles.Any(t => t >= vertices.Count))
            throw new ArgumentException("The triangles don't fit the corners.", nameof(triangles));
        (Vertices, Triangles) = (vertices, triangles);
        _shape?.Dispose();
        _shape = null;
    }

    /// <summary>Lets through only what lies inside the shape, or only what lies outside of it, until
    /// <see cref="Painter.CloseCanvas"/>.</summary>
    internal void BeginClip(Painter painter, in Matrix3x2 worldToPixels, bool inside)
    {
        var canvas = painter.OpenCanvas(Owner.Transform.LocalToWorld * worldToPixels, Vector2.Zero);
        canvas.ClipPath(_shape ??= Outline(), inside ? SKClipOperation.Intersect : SKClipOperation.Difference, antialias: true);
        canvas.SetMatrix(SKMatrix.Identity);
    }

    protected override void OnDestroyed() => _shape?.Dispose();

    /// <summary>The triangles as one shape, y downwards; between neighbours there must be no seam.</summary>
    private SKPath Outline()
    {
        using var all = new SKPath.OpBuilder();
        for (var i = 0; i < Triangles.Count; i += 3)
        {
            using var corners = new SKPathBuilder();
            corners.AddPoly([Corner(i), Corner(i + 1), Corner(i + 2)], close: true);
            using var triangle = corners.Detach();
            all.Add(triangle, SKPathOp.Union);
        }
        var shape = new SKPath();
        all.Resolve(shape);
        return shape;
    }

    private SKPoint Corner(int i)
    {
        var at = Vertices[Triangles[i]];
        return new SKPoint(at.X, -at.Y);
    }
}
