namespace Fernhallow;

/// <summary>
/// Keeps the back key from whatever lies behind a question, and answers the question with it when that is possible. Whoever asks has
/// the player.
/// </summary>
public sealed class BackKeyHandler : Component
{
    /// <summary>Before popups and windows.</summary>
    public const int Priority = 300;

    /// <summary>Null while only an answer ends the question.</summary>
    public Action? Pressed { get; init; }

    protected override void OnEnabled()
    {
        GameStates.Enter(GameState.Modal, this);
        GameStates.GuardTaps();
        Keys.AddBackHandler(Priority, OnBack);
    }

    protected override void OnDisabled() => Keys.RemoveBackHandler(OnBack);

    private bool OnBack()
    {
        Pressed?.Invoke();
        return true;
    }
}
