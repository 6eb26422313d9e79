namespace Fernhallow;

/// <summary>One cell of the footprint that is shown below an object while the player places it.</summary>
public sealed class GhostTile : Component
{
    public SpriteRenderer _mainRenderer { get; init; } = null!;

    /// <summary>An outline that looks the same on free and blocked cells.</summary>
    public SpriteRenderer? _outlineRenderer { get; init; }

    public Sprite? Free { get; init; }

    public Sprite? Blocked { get; init; }

    public void SetVisible(bool visible)
    {
        _mainRenderer.Enabled = visible;
        if (_outlineRenderer != null) _outlineRenderer.Enabled = visible;
    }

    public void SetValidPosition(bool valid) => _mainRenderer.Sprite = valid ? Free : Blocked;
}
