namespace Fernhallow.Village;

/// <summary>
/// What hangs over a building and wants to be read: a clock moves up until neither a bubble nor an older clock is in its way. While
/// something is being placed there are no clocks: the words about that would cut them in half.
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
        Require<Group>().Opacity = Play.Is(PlayMode.Placing) ? 0 : 1;
        var (own, at) = (Place, Owner.Transform.Offset);
        var (low, lift, older) = (own.Min.Y - at.Y / BuildingSigns.PixelsPerUnit, 0f, _shown.IndexOf(this));
        // In each frame, so without a list or a closure. Whoever has moved may be in somebody else's way.
        for (var i = 0; i < _shown.Count; i++)
        {
            var other = _shown[i];
            if (other == this || (!other.Stays && i > older)) continue;
            var place = other.Place;
            if (!place.Meets(new Box(own.Min with { Y = low + lift }, own.Max with { Y = low + lift + own.Height }))) continue;
            (lift, i) = (place.Max.Y + Gap - low, -1);
        }
        if (at.Y != lift * BuildingSigns.PixelsPerUnit) Owner.Transform.Offset = at with { Y = lift * BuildingSigns.PixelsPerUnit };
    }
}
