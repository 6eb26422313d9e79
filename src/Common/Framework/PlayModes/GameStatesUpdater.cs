namespace Fernhallow;

/// <summary>Calls <see cref="GameStates.Update"/> in each frame of the village.</summary>
internal sealed class GameStatesUpdater : Component
{
    protected override void OnLateFrame() => GameStates.Update();
}
