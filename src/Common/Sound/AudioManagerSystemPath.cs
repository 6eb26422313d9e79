namespace Fernhallow;

/// <summary>The path of the <see cref="AudioDatabase"/>.</summary>
public static class AudioManagerSystemPath
{
    public const string AudioManagerPath = "Assets/Resources/AudioManager/";

    public static ResourcesAssetPath AudioDatabase { get; } = new("AudioManager", nameof(AudioDatabase), ".asset");
}
