/*
 * Describes the game's sounds and finds them by name. Register ties a folder to the asset path,
 * and Read builds the database from its sounds.tsv: one row for each sound, gathered under
 * AudioFoldersSO by the folder column. The static lookups go through AssetInstance, so Register
 * has to come first; without a database an error is logged and nothing is found.
 */
using System.Globalization;

namespace Fernhallow.Presentation;

/// <summary>The track to which a sound belongs; its name is also that of the saved level.</summary>
public enum ACollectionGroup
{
    /// <summary>
    /// Read parses the group column into these names, with case, and AudioManager looks up the
    /// SoundGroup by them, so a renamed value must be renamed there too.
    /// </summary>
    SFX,
    MUSIC,
}

/// <summary>One sound and how it is played.</summary>
public sealed class AudioPropertiesSO
{
    public string DataName { get; init; } = "";
    public SoundClip? AudioClip { get; set; }
    public float Volume { get; init; } = 1;
    public float SpatialBlend { get; init; }
    public float Pitch { get; init; } = 1;

    /// <summary>Step and interval of a fade.</summary>
    public float Decrement { get; init; } = 0.1f;

    /// <inheritdoc cref="Decrement"/>
    public float Delay { get; init; }
    public float StartTime { get; init; }
    public bool IsLoop { get; init; }
    /// <summary>
    /// Read sets neither this nor Pitch, so sounds from the list keep 128 and 1.
    /// </summary>
    public int Priority { get; init; } = 128;
    public bool FadeExit { get; init; }
    public float MinDistance { get; init; } = 1;
    public float MaxDistance { get; init; } = 500;
    public ACollectionGroup CollectionGroup { get; init; }
}

public sealed class AudioFoldersSO
{
    public string DataName { get; init; } = "";

    public List<AudioPropertiesSO> Audios { get; } = [];
}

/// <summary>Every sound of the game by name, in folders. Names are compared without case.</summary>
public sealed class AudioDatabase : DataAsset
{
    private const string AssetPath = "AudioManager/AudioDatabase";

    public List<AudioFoldersSO> audioFolders { get; } = [];

    public static AudioDatabase? AssetInstance
    {
        get
        {
            var asset = Resources.Load<AudioDatabase>(AssetPath);
            if (asset == null) Log.Error("AudioDatabase doesn't exist in " + AssetPath);
            return asset;
        }
    }

    public static IReadOnlyList<AudioFoldersSO> AudioFolders => AssetInstance?.audioFolders ?? [];

    /// <summary>
    /// Builds a new list at each call, but the sounds in it are those of the database.
    /// </summary>
    public static List<AudioPropertiesSO> GetAllAudios() => [.. AudioFolders.SelectMany(static f => f.Audios)];

    public static AudioPropertiesSO? GetAudioByAudioName(string name) => name.Length == 0 ? null : Find(AudioFolders, name);

    public static AudioPropertiesSO? GetAudioByFolderNameAndAudioName(string folderName, string audioName) =>
        Find(AudioFolders.Where(f => f.DataName.Equals(folderName, StringComparison.OrdinalIgnoreCase)), audioName);

    /// <summary>
    /// Compares the clip's name, with case, whereas the lookups above compare DataName without it.
    /// </summary>
    public static bool AudioExistsByName(string audioName) => GetAllAudios().Exists(a => a.AudioClip?.Name == audioName);

    /// <summary>Makes the sounds of a folder known. A game without them is a silent one.</summary>
    internal static void Register(string folder) => Resources.Register(AssetPath, () => Read(folder));

    private static AudioPropertiesSO? Find(IEnumerable<AudioFoldersSO> folders, string name)
    {
        foreach (var folder in folders)
        {
            foreach (var audio in folder.Audios)
            {
                // The first match wins, by order of folders and then of sounds, so a later sound
                // of the same name is reached through its folder.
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
        var lines = File.ReadAllLines(list);
        var columns = lines[0].Split('\t');
        foreach (var cells in lines.Skip(1).Select(static l => l.Split('\t')))
        {
            // Cells are found by the header, so columns may stand in any order. A column missing
            // there gives index -1, which throws.
            string Text(string column) => cells[Array.IndexOf(columns, column)];
            // The invariant culture reads 0.5 alike on devices whose language writes a decimal
            // comma.
            float Number(string column) => float.Parse(Text(column), CultureInfo.InvariantCulture);
            bool Is(string column) => Text(column) is "1" or "true" or "True";
            // Here case counts: rows with UI and ui make two folders, and
            // GetAudioByFolderNameAndAudioName searches both.
            var owner = database.audioFolders.Find(f => f.DataName == Text("folder"));
            if (owner == null) database.audioFolders.Add(owner = new AudioFoldersSO { DataName = Text("folder") });
            owner.Audios.Add(new AudioPropertiesSO
            {
                DataName = Text("name"),
                AudioClip = SoundClip.FromWave(Path.Combine(folder, Text("file"))),
                CollectionGroup = Enum.Parse<ACollectionGroup>(Text("group")),
                Volume = Number("volume"),
                IsLoop = Is("loop"),
                SpatialBlend = Number("spatialBlend"),
                MinDistance = Number("minDistance"),
                MaxDistance = Number("maxDistance"),
                StartTime = Number("startTime"),
                Decrement = Number("decrement"),
                Delay = Number("delay"),
                FadeExit = Is("fadeExit"),
            });
        }
        return database;
    }
}
