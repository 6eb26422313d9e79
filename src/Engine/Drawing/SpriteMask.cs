using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Shape that clips sprites of the world. It applies to sprites that use it as their <see cref="SpriteRenderer.Mask"/>.</summary>
public sealed class SpriteMask : Component
{
    private SKPath? _shape;

    /// <summary>Corners of the triangles, in units relative to the object.</summary>
    public IReadOnlyList<Vector2> Vertices { get; private set; } = [];

    /// <summary>Indices of the corners, three for each triangle.</summary>
    public IReadOnlyList<ushort> Triangles { get; private set; } = [];

    /// <exception cref="ArgumentException">The number of indices isn't a multiple of three, or an index has no corner.</exception>
    public void Reshape(IReadOnlyList<Vector2> vertices, IReadOnlyList<ushort> triangles)
    {
        if (triangles.Count % 3 != 0 || triangles.Any(t => t >= vertices.Count))
            throw new ArgumentException("Each triangle needs the indices of three existing vertices.", nameof(triangles));
        (Vertices, Triangles) = (vertices, triangles);
        _shape?.Dispose();
        _shape = null;
    }

    /// <summary>Draws only inside of the shape, or only outside of it, until <see cref="Painter.CloseCanvas"/>.</summary>
    internal void BeginClip(Painter painter, in Matrix3x2 worldToPixels, bool inside)
    {
        var canvas = painter.OpenCanvas(Owner.Transform.LocalToWorld * worldToPixels, Vector2.Zero);
        canvas.ClipPath(_shape ??= Outline(), inside ? SKClipOperation.Intersect : SKClipOperation.Difference, antialias: true);
        canvas.SetMatrix(SKMatrix.Identity);
    }

    protected override void OnDestroyed() => _shape?.Dispose();

    /// <summary>Returns all triangles as one shape, with y downwards. Separate triangles would leave gaps between them.</summary>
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
