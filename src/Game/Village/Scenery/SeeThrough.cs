namespace Fernhallow.Village;

/// <summary>Lets one see what stands behind its object as long as a building is being placed.</summary>
public sealed class SeeThrough : Component
{
    private const float Faded = 0.4f;
    private const float PartASecond = 3;

    private SpriteRenderer _sprite = null!; // set in OnCreated
    private float _shown = 1;

    protected override void OnCreated() => _sprite = Require<SpriteRenderer>();

    // After the animations, which colour the sprite in every frame.
    protected override void OnLateFrame()
    {
        var wished = PlaceableObjects_Builder.Instance is { IsBuildingMode: true } ? Faded : 1;
        if (_shown == 1 && wished == 1) return;
        var step = PartASecond * Time.Delta;
        _sprite.Opacity = _shown = Math.Clamp(wished, _shown - step, _shown + step);
    }
}
