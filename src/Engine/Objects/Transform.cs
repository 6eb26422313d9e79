namespace Fernhallow.Engine;

/// <summary>
/// Position, depth, angle and scale of an object, relative to its parent and in the world. The y axis points upwards. A UI element is a
/// rectangle whose local origin is its pivot. In a canvas that covers the screen, world units are pixels, counted from the bottom left
/// corner.
/// </summary>
public sealed class Transform(SceneObject owner)
{
    private Vector2 _position;
    private float _depth;
    private float _angle;
    private Vector2 _scale = Vector2.One;
    private RectLayout _rect;
    private bool _dirty = true;
    private Matrix3x2 _toWorld;
    private Vector2 _localPosition;
    private Vector2 _size;

    public SceneObject Owner { get; } = owner;

    /// <summary>
    /// Number that grows with every change of the position in the world. Compare it to find out whether derived values are out of date.
    /// </summary>
    public int Version { get; private set; }

    public bool IsRect { get; private set; }

    /// <summary>Layout of the rectangle in its parent. Setting it makes the object a rectangle of the UI.</summary>
    public RectLayout Rect
    {
        get => _rect;
        set
        {
            if (IsRect && _rect == value) return;
            IsRect = true;
            _rect = value;
            MarkDirty();
        }
    }

    /// <summary>Distance of a rectangle's pivot from its anchor.</summary>
    public Vector2 Offset { get => _rect.Offset; set => Rect = _rect with { Offset = value }; }

    /// <summary>Size of the rectangle after the layout was applied.</summary>
    public Vector2 Size
    {
        get
        {
            Update();
            return _size;
        }
        set => Rect = _rect with { Size = _rect.Size + value - Size };
    }

    /// <summary>Rectangle in local coordinates, in which the pivot is (0, 0).</summary>
    public RectF Bounds
    {
        get
        {
            var size = Size;
            var min = -_rect.Pivot * size;
            return new RectF(min, min + size);
        }
    }

    /// <summary>Position relative to the parent. For a rectangle, this is the distance from the parent's pivot to its own pivot.</summary>
    public Vector2 Position
    {
        get
        {
            if (!IsRect) return _position;
            Update();
            return _localPosition;
        }
        set
        {
            if (IsRect)
            {
                var now = Position;
                if (now != value) Offset += value - now;
            }
            else if (_position != value)
            {
                _position = value;
                MarkDirty();
            }
        }
    }

    /// <summary>Depth relative to the parent. A larger depth is farther away and drawn first.</summary>
    public float Depth
    {
        get => _depth;
        set
        {
            if (_depth == value) return;
            _depth = value;
            MarkDirty();
        }
    }

    public float Angle
    {
        get => _angle;
        set
        {
            if (_angle == value) return;
            _angle = value;
            MarkDirty();
        }
    }

    public Vector2 Scale
    {
        get => _scale;
        set
        {
            if (_scale == value) return;
            _scale = value;
            MarkDirty();
        }
    }

    /// <summary>
    /// Tween that enlarges the object to its full size. While this tween runs, taps are tested against the full size, because players often
    /// tap where a button will be at the end of the animation.
    /// </summary>
    public Tween? GrowthTween { private get; set; }

    internal bool IsGrowing => GrowthTween is { Running: true } && _scale.X != 0 && _scale.Y != 0;

    public Vector2 WorldPosition
    {
        get
        {
            Update();
            return new Vector2(_toWorld.M31, _toWorld.M32);
        }
        set => Position = Owner.Parent is { } parent ? parent.Transform.ToLocal(value) : value;
    }

    public float WorldDepth
    {
        get
        {
            var depth = _depth;
            for (var at = Owner.Parent; at != null; at = at.Parent) depth += at.Transform._depth;
            return depth;
        }
        set => Depth = value - (Owner.Parent?.Transform.WorldDepth ?? 0);
    }

    public float WorldAngle
    {
        get => _angle + (Owner.Parent?.Transform.WorldAngle ?? 0);
        set => Angle = value - (Owner.Parent?.Transform.WorldAngle ?? 0);
    }

    public Vector2 WorldScale
    {
        get => _scale * (Owner.Parent?.Transform.WorldScale ?? Vector2.One);
        set
        {
            var above = Owner.Parent?.Transform.WorldScale ?? Vector2.One;
            Scale = new Vector2(above.X == 0 ? 0 : value.X / above.X, above.Y == 0 ? 0 : value.Y / above.Y);
        }
    }

    public Placement Placement
    {
        get => new(WorldPosition, WorldDepth, WorldAngle, WorldScale);
        set
        {
            WorldScale = value.Scale;
            WorldAngle = value.Angle;
            WorldDepth = value.Depth;
            WorldPosition = value.Position;
        }
    }

    public Matrix3x2 LocalToWorld
    {
        get
        {
            Update();
            return _toWorld;
        }
    }

    public Vector2 ToWorld(Vector2 local) => Vector2.Transform(local, LocalToWorld);

    public Vector2 ToLocal(Vector2 world) =>
    Matrix3x2.Invert(LocalToWorld, out var inverse) ? Vector2.Transform(world, inverse) : Vector2.Zero;

    /// <summary>Marks the cached position of this transform and of all its descendants as out of date.</summary>
    internal void MarkDirty()
    {
        if (_dirty) return; // the descendants of a marked transform are always marked, too
        _dirty = true;
        Version++;
        foreach (var child in Owner.Children) child.Transform.MarkDirty();
    }

    private void Update()
    {
        if (!_dirty) return;
        var above = Owner.Parent?.Transform;
        above?.Update();
        _dirty = false;
        _localPosition = _position;
        if (IsRect)
        {
            var parentBounds = above is { IsRect: true } ? above.Bounds : default;
            var min = parentBounds.Min + _rect.AnchorMin * parentBounds.Size;
            var max = parentBounds.Min + _rect.AnchorMax * parentBounds.Size;
            _size = max - min + _rect.Size;
            _localPosition = min + (max - min) * _rect.Pivot + _rect.Offset;
        }
        var matrix = Matrix3x2.CreateScale(_scale);
        if (_angle != 0) matrix *= Matrix3x2.CreateRotation(_angle * MathF.PI / 180);
        matrix.M31 = _localPosition.X;
        matrix.M32 = _localPosition.Y;
        _toWorld = above == null ? matrix : matrix * above._toWorld;
    }
}
