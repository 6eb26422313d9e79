namespace Fernhallow;

/// <summary>Lets <see cref="GameStates"/> see each frame of the village.</summary>
internal sealed class GameStatesUpdater : Component
{
    protected override void OnLateFrame() => GameStates.Update();
}
