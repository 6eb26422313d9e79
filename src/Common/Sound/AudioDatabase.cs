using System.Globalization;

namespace Fernhallow;

/// <summary>The mixer group of a sound. The player's volume for a group is saved under the member's name.</summary>
public enum ACollectionGroup
{
    SFX,
    MUSIC,
}

/// <summary>A sound, and the settings with which it is played.</summary>
public sealed class AudioPropertiesSO
{
    private int _lastTake;

    /// <summary>
    /// Random numbers for sounds only. They are separate from all others, so that playing a sound can't change what happens in the game.
    /// </summary>
    internal static Random SoundRandom { get; } = new(1);

    public int ID { get; set; }
    public int LocalID { get; set; }
    public string UniqueID => $"{ParentFolder?.DataName}/{DataName}";
    public string DataName { get; init; } = "";
    public SoundClip? AudioClip { get; set; }

    /// <summary>Further recordings of the same sound. Each time, one of the recordings is chosen at random.</summary>
    public IReadOnlyList<SoundClip> OtherTakes { get; init; } = [];

    /// <summary>The largest random change of the pitch, as a fraction of the pitch.</summary>
    public float PitchVariation { get; init; }

    /// <summary>
    /// Seconds that have to pass before the sound is played again. Each <see cref="PlayAudioAnimation"/> has a cooldown of its own.
    /// </summary>
    public float Cooldown { get; init; }

    /// <summary>
    /// Number of repetitions at full volume. After that, <see cref="RepeatAttenuation"/> makes the sound quieter. 0 for a sound that always
    /// has its full volume.
    /// </summary>
    public float FullVolumeRepeats { get; init; } = 8;

    /// <summary>
    /// Limit for <see cref="ToneLimiter"/>: after this number of melodic sounds within a minute, this sound is replaced by a knock on wood.
    /// 0 for a sound that is never replaced.
    /// </summary>
    public int MaxRecentTones { get; init; }

    /// <summary>Key of a piece of music, from 0 for c to 11 for b. -1 for effects.</summary>
    public int Key { get; init; } = -1;

    /// <summary>
    /// Half tones by which a melodic effect is played higher or lower, for music in each of the twelve keys. Null for a key that the effect
    /// doesn't fit. Empty for other sounds.
    /// </summary>
    public IReadOnlyList<int?> KeyShifts { get; init; } = [];
    public float Volume { get; init; } = 1;
    public float FadeTime { get; init; }
    public float Duration { get; init; }
    public Vector2 AudioPosition { get; init; }
    public float SpatialBlend { get; init; }
    public float Pitch { get; init; } = 1;

    /// <summary>Settings of a fade: the volume changes by <see cref="Decrement"/> in every <see cref="Delay"/> seconds.</summary>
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

    /// <summary>Chooses a recording and a pitch at random. The pitch of a melodic effect fits the music that is playing.</summary>
    public (SoundClip? Clip, float Pitch) PickTake()
    {
        // chooses a random recording, but never the last one again
        _lastTake = (_lastTake + SoundRandom.Next(1, OtherTakes.Count + 1)) % (OtherTakes.Count + 1);
        return (_lastTake == 0 ? AudioClip : OtherTakes[_lastTake - 1],
            Pitch * KeyMatcher.PitchOf(this) * (1 + PitchVariation * (SoundRandom.NextSingle() * 2 - 1)));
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

/// <summary>All sounds of the game, in folders. They are found by name, in upper or lower case.</summary>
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

    /// <summary>Whether any sound has a clip with this name. Unlike the names of sounds, the names of clips are case-sensitive.</summary>
    public static bool AudioExistsByName(string audioName) => GetAllAudios().Exists(a => a.AudioClip?.Name == audioName);

    /// <inheritdoc cref="AudioExistsByName"/>
    public static bool AudioExistsByFolderAndAudioName(string folderName, string audioName) =>
        AudioFolders.Any(f => f.DataName.Equals(folderName, StringComparison.OrdinalIgnoreCase)
            && f.Audios.Exists(a => a.AudioClip?.Name == audioName));

    /// <summary>Registers the sounds of a folder. If the folder has none, the game is silent.</summary>
    internal static void Register(string folder) =>
        Resources.Register(AssetPath, () => Interlocked.Exchange(ref _preloading, null)?.GetAwaiter().GetResult() ?? Read(folder));

    /// <summary>
    /// Starts to read the sounds on another thread. It takes some time, because each file has to be opened to find out its length.
    /// </summary>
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
                var audioFolder = database.audioFolders.Find(f => f.DataName == owner);
                if (audioFolder == null)
                    database.audioFolders.Add(audioFolder = new AudioFoldersSO { DataName = owner, ID = database.audioFolders.Count + 1 });
                (sound.ID, sound.LocalID, sound.ParentFolder) = (index, audioFolder.Audios.Count + 1, audioFolder);
                audioFolder.Audios.Add(sound);
            }
            catch (Exception exception) when (
                exception is FormatException or ArgumentException or IndexOutOfRangeException or IOException or UnauthorizedAccessException)
            {
                Log.Error($"{list}({index + 1}): a sound is missing: {exception.Message}"); // the other sounds are still available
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
        var shifts = Text("shifts").Split('|', StringSplitOptions.RemoveEmptyEntries);
        return (Text("folder"), new AudioPropertiesSO
        {
            DataName = Text("name"),
            AudioClip = clip,
            OtherTakes = [.. takes.Select(t => SoundClip.FromFile(Path.Combine(folder, t)))],
            PitchVariation = Number("pitchVariation"),
            Cooldown = Number("cooldown"),
            FullVolumeRepeats = Number("fullVolumeRepeats"),
            MaxRecentTones = (int)Number("maxRecentTones"),
            Key = (int)Number("key"),
            KeyShifts = [.. shifts.Select(static s => s == "x" ? (int?)null : int.Parse(s, CultureInfo.InvariantCulture))],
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
