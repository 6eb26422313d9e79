namespace Fernhallow;

/// <summary>
/// Fades out the icons over a building or a neighbour while the player places a building, because they would hide free plots.
/// </summary>
internal sealed class FadeWhilePlacing : Component
{
    private const float Seconds = 0.2f;

    private bool _isHidden;

    protected override void OnLateFrame()
    {
        if (_isHidden == GameStates.Is(GameState.Placing)) return;
        _isHidden = !_isHidden;
        var group = Require<Group>();
        Tweens.Kill(group);
        group.FadeTo(_isHidden ? 0 : 1, Seconds);
    }
}
