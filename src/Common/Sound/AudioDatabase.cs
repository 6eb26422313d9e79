using System.Globalization;

namespace Fernhallow;

/// <summary>The track to which a sound belongs; its name is also that of the saved level.</summary>
public enum ACollectionGroup
{
    SFX,
    MUSIC,
}

/// <summary>One sound and how it is played.</summary>
public sealed class AudioPropertiesSO
{
    private int _lastTake;

    /// <summary>Chance for the ears alone: what is heard changes nothing that happens.</summary>
    internal static Random SoundRandom { get; } = new(1);

    public int ID { get; set; }
    public int LocalID { get; set; }
    public string UniqueID => $"{ParentFolder?.DataName}/{DataName}";
    public string DataName { get; init; } = "";
    public SoundClip? AudioClip { get; set; }

    /// <summary>The same once more, played by hand: each time another one is heard.</summary>
    public IReadOnlyList<SoundClip> OtherTakes { get; init; } = [];

    /// <summary>Share of the pitch by which each time is higher or lower.</summary>
    public float PitchVariation { get; init; }

    /// <summary>Seconds until the same place, or the player's hand, is heard with it again.</summary>
    public float Cooldown { get; init; }

    /// <summary>How often in a row it is as loud as at first; 0 for always.</summary>
    public float FullVolumeRepeats { get; init; } = 8;

    /// <summary>It rings while the last minute had fewer tones than this; 0 for what has none.</summary>
    public int MaxRecentTones { get; init; }
    public float Volume { get; init; } = 1;
    public float FadeTime { get; init; }
    public float Duration { get; init; }
    public Vector2 AudioPosition { get; init; }
    public float SpatialBlend { get; init; }
    public float Pitch { get; init; } = 1;

    /// <summary>Step and interval of a fade.</summary>
    public float Decrement { get; init; } = 0.1f;

    /// <inheritdoc cref="Decrement"/>
    public float Delay { get; init; }
    public float StartTime { get; init; }
    public bool IsLoop { get; init; }
    public int Priority { get; init; } = 128;
    public bool FadeExit { get; init; }
    public float MinDistance { get; init; } = 1;
    public float MaxDistance { get; init; } = 500;
    public ACollectionGroup CollectionGroup { get; init; }
    public AudioFoldersSO? ParentFolder { get; set; }

    /// <summary>Its clip and pitch for this time.</summary>
    public (SoundClip? Clip, float Pitch) PickTake()
    {
        _lastTake = (_lastTake + SoundRandom.Next(1, OtherTakes.Count + 1)) % (OtherTakes.Count + 1); // none twice in a row
        return (_lastTake == 0 ? AudioClip : OtherTakes[_lastTake - 1], Pitch * (1 + PitchVariation * (SoundRandom.NextSingle() * 2 - 1)));
    }

    internal bool Contains(SoundClip? clip) => clip != null && (clip == AudioClip || OtherTakes.Contains(clip));
}

public sealed class AudioFoldersSO
{
    public int ID { get; set; }
    public string UniqueID => DataName;
    public string DataName { get; init; } = "";

    public List<AudioPropertiesSO> Audios { get; } = [];
}

/// <summary>Every sound of the game by name, in folders. Names are compared without case.</summary>
public sealed class AudioDatabase : DataAsset
{
    private const string AssetPath = "AudioManager/AudioDatabase";

    private static Task<AudioDatabase>? _preloading;

    public List<AudioFoldersSO> audioFolders { get; } = [];

    public static AudioDatabase? AssetInstance
    {
        get
        {
            var asset = Resources.Load<AudioDatabase>(AssetPath);
            if (asset == null) Log.Error($"AudioDatabase doesn't exist in {AudioManagerSystemPath.AudioDatabase.AssetFullPath}");
            return asset;
        }
    }

    public static IReadOnlyList<AudioFoldersSO> AudioFolders => AssetInstance?.audioFolders ?? [];

    public static List<AudioPropertiesSO> GetAllAudios() => [.. AudioFolders.SelectMany(static f => f.Audios)];

    public static AudioPropertiesSO? GetAudioByAudioName(string name) => name.Length == 0 ? null : Find(AudioFolders, name);

    public static AudioPropertiesSO? GetAudioByFolderNameAndAudioName(string folderName, string audioName) =>
        Find(AudioFolders.Where(f => f.DataName.Equals(folderName, StringComparison.OrdinalIgnoreCase)), audioName);

    public static IReadOnlyList<AudioFoldersSO> GetAllFolders() => AudioFolders;

    /// <summary>Asks for the name of the clip, not of the sound, and case counts.</summary>
    public static bool AudioExistsByName(string audioName) => GetAllAudios().Exists(a => a.AudioClip?.Name == audioName);

    /// <inheritdoc cref="AudioExistsByName"/>
    public static bool AudioExistsByFolderAndAudioName(string folderName, string audioName) =>
        AudioFolders.Any(f => f.DataName.Equals(folderName, StringComparison.OrdinalIgnoreCase)
            && f.Audios.Exists(a => a.AudioClip?.Name == audioName));

    /// <summary>Makes the sounds of a folder known. A game without them is a silent one.</summary>
    internal static void Register(string folder) =>
        Resources.Register(AssetPath, () => Interlocked.Exchange(ref _preloading, null)?.GetAwaiter().GetResult() ?? Read(folder));

    /// <summary>Reads them on another thread: each file has to be opened to learn how long it is.</summary>
    internal static void Preload(string folder) => _preloading = Task.Run(() => Read(folder));

    private static AudioPropertiesSO? Find(IEnumerable<AudioFoldersSO> folders, string name)
    {
        foreach (var folder in folders)
        {
            foreach (var audio in folder.Audios)
            {
                if (audio.DataName.Equals(name, StringComparison.OrdinalIgnoreCase)) return audio;
            }
        }
        return null;
    }

    private static AudioDatabase Read(string folder)
    {
        var database = new AudioDatabase { Name = nameof(AudioDatabase) };
        var list = Path.Combine(folder, "sounds.tsv");
        if (!File.Exists(list)) return database;
        var lines = ContentFile.ReadLines(list);
        var columns = lines[0].Split('\t');
        foreach (var (index, line) in lines.Index().Skip(1))
        {
            try
            {
                var (owner, sound) = Read(folder, columns, line.Split('\t'));
                var home = database.audioFolders.Find(f => f.DataName == owner);
                if (home == null)
                    database.audioFolders.Add(home = new AudioFoldersSO { DataName = owner, ID = database.audioFolders.Count + 1 });
                (sound.ID, sound.LocalID, sound.ParentFolder) = (index, home.Audios.Count + 1, home);
                home.Audios.Add(sound);
            }
            catch (Exception fault) when (
                fault is FormatException or ArgumentException or IndexOutOfRangeException or IOException or UnauthorizedAccessException)
            {
                Log.Error($"{list}({index + 1}): a sound is missing: {fault.Message}"); // only this one
            }
        }
        return database;
    }

    private static (string Folder, AudioPropertiesSO Sound) Read(string folder, string[] columns, string[] cells)
    {
        string Text(string column) => cells[Array.IndexOf(columns, column)];
        float Number(string column) => float.Parse(Text(column), CultureInfo.InvariantCulture);
        bool Is(string column) => Text(column) == "1";
        var clip = SoundClip.FromFile(Path.Combine(folder, Text("file")));
        var takes = Text("takes").Split('|', StringSplitOptions.RemoveEmptyEntries);
        return (Text("folder"), new AudioPropertiesSO
        {
            DataName = Text("name"),
            AudioClip = clip,
            OtherTakes = [.. takes.Select(t => SoundClip.FromFile(Path.Combine(folder, t)))],
            PitchVariation = Number("pitchVariation"),
            Cooldown = Number("cooldown"),
            FullVolumeRepeats = Number("fullVolumeRepeats"),
            MaxRecentTones = (int)Number("maxRecentTones"),
            CollectionGroup = Enum.Parse<ACollectionGroup>(Text("group")),
            Volume = Number("volume"),
            Duration = clip.Seconds,
            IsLoop = Is("loop"),
            SpatialBlend = Number("spatialBlend"),
            MinDistance = Number("minDistance"),
            MaxDistance = Number("maxDistance"),
            Pitch = Number("pitch"),
            Priority = (int)Number("priority"),
            StartTime = Number("startTime"),
            Decrement = Number("decrement"),
            Delay = Number("delay"),
            FadeExit = Is("fadeExit"),
        });
    }
}
