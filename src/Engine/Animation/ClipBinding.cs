namespace Fernhallow.Engine;

/// <summary>Connects a <see cref="ClipTrack"/> to the object that it animates.</summary>
internal sealed class ClipBinding(ClipTrack track, SceneObject target)
{
    private readonly Vector4 _original = Read(track.Property, target);
    private Vector4 _blendFrom;
    private Vector4 _lastShown;

    internal SceneObject Target { get; } = target;

    /// <summary>Remembers the value from which the clip blends in.</summary>
    /// <param name="before">Binding of the previous clip for the same property. If it is null, the blend starts from the current
    /// value.</param>
    internal void SetBlendStart(ClipBinding? before) => _blendFrom = before?._lastShown ?? Read(track.Property, Target);

    internal bool AnimatesSameAs(ClipTrack other) => track.Property == other.Property && track.Path == other.Path;

    /// <summary>Restores the value that the property had before the first clip.</summary>
    internal void Restore()
    {
        if (track.Property is not (AnimatedProperty.Sprite or AnimatedProperty.Label)) Write(_original);
    }

    internal void Apply(float time, float blend)
    {
        var keys = track.Keys;
        var next = 0;
        while (next < keys.Count && keys[next].Time <= time) next++;
        if (track.Property is AnimatedProperty.Sprite or AnimatedProperty.Label)
        {
            SetNamedValue(keys[Math.Max(0, next - 1)].Word ?? "");
            return;
        }
        Vector4 value;
        if (next == 0) value = keys[0].Value;
        else if (next == keys.Count || track.Property == AnimatedProperty.Active) value = keys[next - 1].Value;
        else
        {
            var (a, b) = (keys[next - 1], keys[next]);
            value = a.Value + (b.Value - a.Value) * b.Ease.Evaluate((time - a.Time) / (b.Time - a.Time));
        }
        _lastShown = blend < 1 ? Vector4.Lerp(_blendFrom, value, blend) : value;
        Write(_lastShown);
    }

    private static Vector4 Read(AnimatedProperty property, SceneObject target)
    {
        var place = target.Transform;
        return property switch
        {
            AnimatedProperty.Position => new Vector4(GetPosition(place), 0, 0),
            AnimatedProperty.X => new Vector4(GetPosition(place).X),
            AnimatedProperty.Y => new Vector4(GetPosition(place).Y),
            AnimatedProperty.Angle => new Vector4(place.Angle),
            AnimatedProperty.Scale => new Vector4(place.Scale, 0, 0),
            AnimatedProperty.Depth => new Vector4(place.Depth),
            AnimatedProperty.Opacity => new Vector4(FindFading(target)?.Opacity ?? 1),
            AnimatedProperty.Tint => (target.Get<IHasTint>()?.Tint ?? Color.White).Vector,
            AnimatedProperty.Active => new Vector4(target.Active ? 1 : 0),
            _ => default,
        };
    }

    private void Write(Vector4 value)
    {
        var place = Target.Transform;
        switch (track.Property)
        {
            case AnimatedProperty.Position: SetPosition(place, new Vector2(value.X, value.Y)); break;
            case AnimatedProperty.X: SetPosition(place, GetPosition(place) with { X = value.X }); break;
            case AnimatedProperty.Y: SetPosition(place, GetPosition(place) with { Y = value.X }); break;
            case AnimatedProperty.Angle: place.Angle = value.X; break;
            case AnimatedProperty.Scale: place.Scale = new Vector2(value.X, value.Y); break;
            case AnimatedProperty.Depth: place.Depth = value.X; break;
            case AnimatedProperty.Active: Target.Active = value.X != 0; break;
            case AnimatedProperty.Opacity when FindFading(Target) is { } fades: fades.Opacity = value.X; break;
            case AnimatedProperty.Tint when Target.Get<IHasTint>() is { } tinted:
                tinted.Tint =
                new Color(value.X, value.Y, value.Z, value.W); break;
        }
    }

    /// <summary>
    /// Returns the component whose opacity is animated. A <see cref="Group"/> is preferred, because it fades the children, too.
    /// </summary>
    private static IHasOpacity? FindFading(SceneObject target) => target.Get<Group>() ?? target.Get<IHasOpacity>();

    /// <summary>
    /// Returns the position. For a UI rectangle, this is the distance from its anchor, so that clips fit screens of every shape.
    /// </summary>
    private static Vector2 GetPosition(Transform transform) => transform.IsRect ? transform.Offset : transform.Position;

    private static void SetPosition(Transform transform, Vector2 to)
    {
        if (transform.IsRect) transform.Offset = to;
        else transform.Position = to;
    }

    private void SetNamedValue(string value)
    {
        if (track.Property == AnimatedProperty.Label)
        {
            if (Target.Get<IHasLabel>() is { } hasLabel && hasLabel.Label != value) hasLabel.Label = value;
        }
        else if (Target.Get<IHasSprite>() is { } hasSprite && (hasSprite.Sprite?.Name ?? "") != value)
        {
            hasSprite.Sprite = value.Length == 0 ? null : Resources.Load<Sprite>(value);
        }
    }
}
