namespace Fernhallow;

/// <summary>What is heard in a scene from its beginning: all of it together.</summary>
public sealed class SceneMusic : Component
{
    public IReadOnlyList<string> Names { get; init; } = [];

    protected override void OnStarted()
    {
        Zelt.AudioManager?.StopMusic();
        foreach (var name in Names) Zelt.AudioManager?.PlaySoundWithLoopByName(name, forceAdditive: true);
    }
}
