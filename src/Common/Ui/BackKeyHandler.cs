namespace Fernhallow;

/// <summary>
/// Handles the back key while its question or window is open, so that nothing behind it reacts to the key. During this time, the game is in
/// <see cref="GameState.Modal"/>.
/// </summary>
public sealed class BackKeyHandler : Component
{
    /// <summary>The back key is handled here before popups and windows get it.</summary>
    public const int Priority = 300;

    /// <summary>
    /// Called when the player presses the back key. If it is null, the key does nothing, and the player has to choose an answer.
    /// </summary>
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
