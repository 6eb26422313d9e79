namespace Fernhallow;

/// <summary>
/// Makes the crown of a tree transparent while the player places a building, and while the mouse is near a neighbour behind the crown.
/// </summary>
public sealed class SeeThrough : Component
{
    /// <summary>
    /// Opacity of a transparent crown. With a higher value, the crown would receive the taps that are meant for objects behind it.
    /// </summary>
    private const float Faded = 0.5f;
    private const float FadePerSecond = 3;

    /// <summary>The crown becomes transparent if the mouse is closer than this to a neighbour behind it, in world units.</summary>
    private const float Reach = 0.5f;

    private static readonly Vector2 _toChest = new(0, 0.35f);

    private float _opacity = 1;

    /// <summary>Sprites of the crown and of everything that hangs in it.</summary>
    public required IReadOnlyList<SpriteRenderer> Parts { get; init; }

    // Runs after the animations, because these set the colour of the sprites in every frame.
    protected override void OnLateFrame()
    {
        var target = PlaceableObjects_Builder.Instance is { IsBuildingMode: true } || HidesNeighbour() ? Faded : 1;
        if (_opacity == 1 && target == 1) return;
        var step = FadePerSecond * Time.Delta;
        _opacity = Math.Clamp(target, _opacity - step, _opacity + step);
        foreach (var part in Parts) part.Opacity = _opacity;
    }

    private bool HidesNeighbour()
    {
        if (Touches.Mouse is not { } mouse || Camera.Main is not { } camera
            || CharactersManager.Instance is not { } characters) return false;
        var at = camera.ToWorld(mouse);
        if (Parts[0].Sprite is not { } crown) return false;
        var place = Parts[0].Owner.Transform;
        var (min, max) = (place.ToWorld(crown.Trimmed.Min / crown.PixelsPerUnit), place.ToWorld(crown.Trimmed.Max / crown.PixelsPerUnit));
        if (!new RectF(min, max).Contains(at)) return false;
        foreach (var neighbour in characters.CharactersInScene)
        {
            var other = neighbour.Owner.Transform;
            if (other.WorldDepth > place.WorldDepth && Vector2.Distance(other.WorldPosition + _toChest, at) < Reach) return true;
        }
        return false;
    }
}
