namespace Fernhallow;

/// <summary>
/// Keeps the back key from whatever lies behind a question, and answers the question with it when that is possible. Whoever asks has
/// the player.
/// </summary>
public sealed class TakesBack : Component
{
    /// <summary>Before popups and windows.</summary>
    public const int Rank = 300;

    /// <summary>Null while only an answer ends the question.</summary>
    public Action? Pressed { get; init; }

    protected override void OnEnabled()
    {
        Play.Enter(PlayMode.Occupied, this);
        Play.ComeUp();
        Keys.OnBack(Rank, OnBack);
    }

    protected override void OnDisabled() => Keys.OffBack(OnBack);

    private bool OnBack()
    {
        Pressed?.Invoke();
        return true;
    }
}
