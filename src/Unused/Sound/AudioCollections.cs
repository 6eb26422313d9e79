using System.Reflection;

namespace Fernhallow;

/// <summary>Sounds that share their settings. The game uses the <see cref="AudioDatabase"/> instead.</summary>
public class BaseAudioCollection : DataAsset
{
    public ACollectionGroup audioGroup { get; set; } = ACollectionGroup.MUSIC;
    public float volume { get; set; } = 1;
    public float spatialBlend { get; set; } = 1;
    public int priority { get; set; } = 128;
    public List<SoundClip> audioClips { get; set; } = [];

    /// <summary>A random sound of the collection.</summary>
    public SoundClip? audioClip => audioClips.Count == 0 ? null : Dice.Pick(audioClips);

    public SoundClip? this[int index] => index >= 0 && index < audioClips.Count ? audioClips[index] : null;

    public SoundClip? clipByName(string value) => value.Length == 0 ? null : audioClips.Find(c => c.Name == value);
}

public sealed class AudioCollection : BaseAudioCollection;

public sealed class MusicCollection : BaseAudioCollection
{
    public Dictionary<string, SoundClip> musicCollection { get; set; } = [];

    public SoundClip? GetMusicByName(string musicName) => musicCollection.GetValueOrDefault(musicName);
}

public sealed class AudioCollectionManager : Component
{
    public Dictionary<ACollectionType, AudioCollection> _audioCollection { get; init; } = [];
    public Dictionary<string, AudioCollection> audioCollectionsDictionary { get; init; } = [];

    public AudioCollection? GetCollectionByName(ACollectionType type) => _audioCollection.GetValueOrDefault(type);

    public AudioCollection? GetAudioFromCollection(string key) => audioCollectionsDictionary.GetValueOrDefault(key);
}

public sealed class MusicCollectionManager : Component
{
    public Dictionary<string, SoundClip> _musicCollection { get; init; } = [];

    public SoundClip? GetMusicByName(string name) => _musicCollection.GetValueOrDefault(name);
}

public static class AudioCollectionUtilities
{
    /// <summary>Only logs the call, because collections are created by an authoring tool.</summary>
    public static bool CreateAudioCollectionWithName(string name, string classType)
    {
        Log.Info(name);
        Log.Info(classType);
        return false;
    }

    /// <summary>All types in the loaded assemblies that derive from a type.</summary>
    public static List<Type> GetAllDerivedTypes(AppDomain domain, Type type) =>
        [.. domain.GetAssemblies().SelectMany(TypesOf).Where(t => t.IsSubclassOf(type))];

    private static IEnumerable<Type> TypesOf(Assembly module)
    {
        try
        {
            return module.GetTypes();
        }
        catch (ReflectionTypeLoadException partly) // some types can't be loaded, because an assembly that they need is missing
        {
            return partly.Types.OfType<Type>();
        }
    }
}
