namespace Fernhallow;

/// <summary>Where the list of all sounds lies.</summary>
public static class AudioManagerSystemPath
{
    public const string AudioManagerPath = "Assets/Resources/AudioManager/";

    public static ResourcesAssetPath AudioDatabase { get; } = new("AudioManager", nameof(AudioDatabase), ".asset");
}
