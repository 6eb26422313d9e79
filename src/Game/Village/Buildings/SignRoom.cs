namespace Fernhallow.Village;

/// <summary>
/// What hangs over a building and wants to be read: a clock moves up until neither a bubble nor an older clock is in its way.
/// </summary>
internal sealed class SignRoom : Component
{
    private const float Gap = 0.03f;

    private static readonly List<SignRoom> _shown = [];
    private static readonly ResetAtRestart _reset = new(_shown.Clear);

    /// <summary>Bubbles stay over their building.</summary>
    public bool Stays { get; init; }

    /// <summary>In the world.</summary>
    private Box Place => Owner.Transform.Bounds.Through(Owner.Transform.LocalToWorld);

    protected override void OnEnabled() => _shown.Add(this);

    protected override void OnDisabled() => _shown.Remove(this);

    protected override void OnLateFrame()
    {
        if (Stays) return;
        var own = Place;
        var risen = Owner.Transform.Offset.Y / BuildingSigns.PixelsPerUnit;
        var (low, lift) = (own.Min.Y - risen, 0f);
        while (_shown.Find(IsInTheWay) is { } other) lift = other.Place.Max.Y + Gap - low;
        Owner.Transform.Offset = new Vector2(Owner.Transform.Offset.X, lift * BuildingSigns.PixelsPerUnit);

        bool IsInTheWay(SignRoom other) => other != this && (other.Stays || _shown.IndexOf(other) < _shown.IndexOf(this))
            && other.Place.Meets(new Box(own.Min with { Y = low + lift }, own.Max with { Y = low + lift + own.Height }));
    }
}
