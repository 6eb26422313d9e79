namespace Fernhallow;

/// <summary>What hangs over houses and neighbours fades while a building is in the hand: its plots want to be seen and tapped.</summary>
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
