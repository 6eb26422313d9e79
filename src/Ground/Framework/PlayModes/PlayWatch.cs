namespace Fernhallow;

/// <summary>Lets <see cref="Play"/> see each frame of the village.</summary>
internal sealed class PlayWatch : Component
{
    protected override void OnLateFrame() => Play.Look();
}
