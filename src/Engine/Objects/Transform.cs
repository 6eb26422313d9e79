namespace Fernhallow.Engine;

/// <summary>
/// The place of an object, local and in the world; y grows upwards. For a UI element it is a rectangle whose local origin is its pivot.
/// In a canvas that lies over everything, world units are pixels of the screen, counted from the bottom left.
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

    /// <summary>Grows with every change of the place in the world: whoever keeps something derived from it compares.</summary>
    public int Version { get; private set; }

    public bool IsRect { get; private set; }

    /// <summary>The rectangle's layout. Setting it makes this a rectangle.</summary>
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

    /// <summary>The laid-out size of the rectangle.</summary>
    public Vector2 Size
    {
        get
        {
            Update();
            return _size;
        }
        set => Rect = _rect with { Size = _rect.Size + value - Size };
    }

    /// <summary>The rectangle in its own coordinates.</summary>
    public RectF Bounds
    {
        get
        {
            var size = Size;
            var min = -_rect.Pivot * size;
            return new RectF(min, min + size);
        }
    }

    /// <summary>Local position; for a rectangle that of its pivot from the parent's pivot.</summary>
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

    /// <summary>Local depth. Larger is farther away and drawn first.</summary>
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

    /// <summary>Brings it to its full size. Whoever knows a window aims where things will be, so that is where fingers find them
    /// meanwhile.</summary>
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

    public Vector2 ToLocal(Vector2 world) => Matrix3x2.Invert(LocalToWorld, out var back) ? Vector2.Transform(world, back) : Vector2.Zero;

    /// <summary>Marks this place and all places below it as changed.</summary>
    internal void MarkDirty()
    {
        if (_dirty) return; // then everything below is dirty too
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
            var room = above is { IsRect: true } ? above.Bounds : default;
            var min = room.Min + _rect.AnchorMin * room.Size;
            var max = room.Min + _rect.AnchorMax * room.Size;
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
