namespace Fernhallow;

/// <summary>What hangs over houses and neighbours fades while a building is in the hand: its plots want to be seen and tapped.</summary>
internal sealed class MakesWay : Component
{
    private const float Seconds = 0.2f;

    private bool _isAway;

    protected override void OnLateFrame()
    {
        if (_isAway == Play.Is(PlayMode.Placing)) return;
        _isAway = !_isAway;
        var group = Require<Group>();
        Tweens.Kill(group);
        group.FadeTo(_isAway ? 0 : 1, Seconds);
    }
}
