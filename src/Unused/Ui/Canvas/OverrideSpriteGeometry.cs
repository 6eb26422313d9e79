namespace Fernhallow;

/// <summary>Gives the <see cref="SpriteMask"/> on the same object another shape, and cuts the object's own sprite to this shape.</summary>
public sealed class OverrideSpriteGeometry : Component
{
    /// <summary>Corners of the shape, relative to the object.</summary>
    public IReadOnlyList<Vector2> vertices { get; set; } = [];

    /// <summary>Triangles of the shape. Each consists of the indexes of three corners.</summary>
    public IReadOnlyList<ushort> triangles { get; set; } = [];

    /// <summary>Applies changes of the shape.</summary>
    public void ChangeSprite() => Require<SpriteMask>().Reshape(vertices, triangles);

    protected override void OnStarted()
    {
        ChangeSprite();
        if (Owner.Get<SpriteRenderer>() is { } own) own.Mask = Require<SpriteMask>();
    }
}
