namespace Fernhallow.Engine;

/// <summary>A track on the object it animates.</summary>
internal sealed class ClipBinding(ClipTrack track, SceneObject target)
{
    private readonly Vector4 _rest = Read(track.Property, target);
    private Vector4 _before;
    private Vector4 _shown;

    internal SceneObject Target { get; } = target;

    /// <summary>Keeps the value from which the clip is blended in: what the clip before showed last, if it had such a track.</summary>
    internal void Remember(ClipBinding? before) => _before = before?._shown ?? Read(track.Property, Target);

    internal bool ShowsTheSameAs(ClipTrack other) => track.Property == other.Property && track.Path == other.Path;

    /// <summary>Puts the property back to where it was before the first clip.</summary>
    internal void Leave()
    {
        if (track.Property is not (Animated.Picture or Animated.Label)) Write(_rest);
    }

    internal void Show(float time, float blend)
    {
        var keys = track.Keys;
        var next = 0;
        while (next < keys.Count && keys[next].Time <= time) next++;
        if (track.Property is Animated.Picture or Animated.Label)
        {
            Name(keys[Math.Max(0, next - 1)].Word ?? "");
            return;
        }
        Vector4 value;
        if (next == 0) value = keys[0].Value;
        else if (next == keys.Count || track.Property == Animated.Active) value = keys[next - 1].Value;
        else
        {
            var (a, b) = (keys[next - 1], keys[next]);
            value = a.Value + (b.Value - a.Value) * b.Ease.At((time - a.Time) / (b.Time - a.Time));
        }
        _shown = blend < 1 ? Vector4.Lerp(_before, value, blend) : value;
        Write(_shown);
    }

    private static Vector4 Read(Animated property, SceneObject target)
    {
        var place = target.Transform;
        return property switch
        {
            Animated.Position => new Vector4(PlaceOf(place), 0, 0),
            Animated.X => new Vector4(PlaceOf(place).X),
            Animated.Y => new Vector4(PlaceOf(place).Y),
            Animated.Angle => new Vector4(place.Angle),
            Animated.Scale => new Vector4(place.Scale, 0, 0),
            Animated.Depth => new Vector4(place.Depth),
            Animated.Opacity => new Vector4(Fading(target)?.Opacity ?? 1),
            Animated.Tint => (target.Get<ITinted>()?.Tint ?? Color.White).Vector,
            Animated.Active => new Vector4(target.Active ? 1 : 0),
            _ => default,
        };
    }

    private void Write(Vector4 value)
    {
        var place = Target.Transform;
        switch (track.Property)
        {
            case Animated.Position: Move(place, new Vector2(value.X, value.Y)); break;
            case Animated.X: Move(place, PlaceOf(place) with { X = value.X }); break;
            case Animated.Y: Move(place, PlaceOf(place) with { Y = value.X }); break;
            case Animated.Angle: place.Angle = value.X; break;
            case Animated.Scale: place.Scale = new Vector2(value.X, value.Y); break;
            case Animated.Depth: place.Depth = value.X; break;
            case Animated.Active: Target.Active = value.X != 0; break;
            case Animated.Opacity when Fading(Target) is { } fades: fades.Opacity = value.X; break;
            case Animated.Tint when Target.Get<ITinted>() is { } tinted: tinted.Tint = new Color(value.X, value.Y, value.Z, value.W); break;
        }
    }

    /// <summary>What has a group fades with all that lies on it, and not its own picture alone.</summary>
    private static IFades? Fading(SceneObject target) => target.Get<Group>() ?? target.Get<IFades>();

    /// <summary>A rectangle moves from its anchor, so that its clips fit screens of every shape.</summary>
    private static Vector2 PlaceOf(Transform place) => place.IsRect ? place.Offset : place.Position;

    private static void Move(Transform place, Vector2 to)
    {
        if (place.IsRect) place.Offset = to;
        else place.Position = to;
    }

    private void Name(string word)
    {
        if (track.Property == Animated.Label)
        {
            if (Target.Get<ILabelled>() is { } part && part.Label != word) part.Label = word;
        }
        else if (Target.Get<IPictured>() is { } pictured && (pictured.Picture?.Name ?? "") != word)
        {
            pictured.Picture = word.Length == 0 ? null : Resources.Load<Picture>(word);
        }
    }
}
