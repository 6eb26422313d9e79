namespace Fernhallow;

/// <summary>Starts the music and the background sounds of a scene. All of them play at the same time.</summary>
public sealed class SceneMusic : Component
{
    public IReadOnlyList<string> Names { get; init; } = [];

    protected override void OnStarted()
    {
        Zelt.AudioManager?.StopMusic();
        foreach (var name in Names) Zelt.AudioManager?.PlaySoundWithLoopByName(name, forceAdditive: true);
    }
}
