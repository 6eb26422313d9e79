namespace Fernhallow;

/// <summary>One cell of the footprint that is shown below an object while the player places it.</summary>
public sealed class GhostTile : Component
{
    private string _freeLayer = "";

    public SpriteRenderer _mainRenderer { get; init; } = null!;

    /// <summary>An outline that looks the same on free and blocked cells.</summary>
    public SpriteRenderer? _outlineRenderer { get; init; }

    public Sprite? Free { get; init; }

    public Sprite? Blocked { get; init; }

    /// <summary>
    /// Sorting layer of a blocked cell. It lies in front of the object, which would otherwise hide the warning. Null keeps the usual layer.
    /// </summary>
    public string? BlockedLayer { get; init; }

    public void SetVisible(bool visible)
    {
        _mainRenderer.Enabled = visible;
        if (_outlineRenderer != null) _outlineRenderer.Enabled = visible;
    }

    public void SetValidPosition(bool valid)
    {
        _mainRenderer.Sprite = valid ? Free : Blocked;
        if (BlockedLayer != null) _mainRenderer.SortingLayer = valid ? _freeLayer : BlockedLayer;
    }

    protected override void OnCreated() => _freeLayer = _mainRenderer.SortingLayer;
}
