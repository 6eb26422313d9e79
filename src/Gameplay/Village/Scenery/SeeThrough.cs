namespace Fernhallow;

/// <summary>
/// A crown that lets one see what stands behind it: as long as a building is being placed, and while the mouse looks for a neighbour there.
/// </summary>
public sealed class SeeThrough : Component
{
    /// <summary>Whoever is more than half seen takes the tap of what stands behind it.</summary>
    private const float Faded = 0.5f;
    private const float FadePerSecond = 3;

    /// <summary>How near to somebody the mouse has to be.</summary>
    private const float Reach = 0.5f;

    private static readonly Vector2 _toHeart = new(0, 0.35f);

    private float _shown = 1;

    /// <summary>The crown, and what hangs in it.</summary>
    public required IReadOnlyList<SpriteRenderer> Parts { get; init; }

    // After the animations, which colour the parts in every frame.
    protected override void OnLateFrame()
    {
        var wished = PlaceableObjects_Builder.Instance is { IsBuildingMode: true } || HidesSomebody() ? Faded : 1;
        if (_shown == 1 && wished == 1) return;
        var step = FadePerSecond * Time.Delta;
        _shown = Math.Clamp(wished, _shown - step, _shown + step);
        foreach (var part in Parts) part.Opacity = _shown;
    }

    private bool HidesSomebody()
    {
        if (Touches.Mouse is not { } mouse || Camera.Main is not { } camera || CharactersManager.Instance is not { } roster) return false;
        var at = camera.ToWorld(mouse);
        if (Parts[0].Sprite is not { } crown) return false;
        var place = Parts[0].Owner.Transform;
        var (min, max) = (place.ToWorld(crown.Trimmed.Min / crown.PixelsPerUnit), place.ToWorld(crown.Trimmed.Max / crown.PixelsPerUnit));
        if (!new RectF(min, max).Contains(at)) return false;
        foreach (var neighbour in roster.CharactersInScene)
        {
            var other = neighbour.Owner.Transform;
            if (other.WorldDepth > place.WorldDepth && Vector2.Distance(other.WorldPosition + _toHeart, at) < Reach) return true;
        }
        return false;
    }
}
