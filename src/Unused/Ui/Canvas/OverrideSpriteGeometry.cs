namespace Fernhallow;

/// <summary>Gives the <see cref="SpriteMask"/> of the same object any shape, and cuts the object's own picture to it.</summary>
public sealed class OverrideSpriteGeometry : Component
{
    /// <summary>Corners, in units around the object.</summary>
    public IReadOnlyList<Vector2> vertices { get; set; } = [];

    /// <summary>Three corners for each triangle, by their number.</summary>
    public IReadOnlyList<ushort> triangles { get; set; } = [];

    /// <summary>Takes over what has been set since.</summary>
    public void ChangeSprite() => Require<SpriteMask>().Reshape(vertices, triangles);

    protected override void OnStarted()
    {
        ChangeSprite();
        if (Owner.Get<SpriteRenderer>() is { } own) own.Mask = Require<SpriteMask>();
    }
}
