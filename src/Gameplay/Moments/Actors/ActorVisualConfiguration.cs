namespace Fernhallow;

/// <summary>
/// All looks of one actor. The list is a file in content/data/ActorConfigurations, and each look is a file in
/// content/data/ActorConfigurationsData.
/// </summary>
public sealed class ActorVisualConfiguration : DataAsset
{
    public const string configRoute = "ActorConfigurationsData";

    private Dictionary<string, VisualConfigurationRelation>? _byName;
    private Dictionary<int, VisualConfigurationRelation>? _byId;

    /// <summary>Key of the speaker whose lines this actor says.</summary>
    public string characterName { get; init; } = "";

    /// <summary>Speaker whose lines this actor says, or null if the key is unknown.</summary>
    public ZeltCharacter? character => Speakers.Find(characterName);
    public List<VisualConfigurationRelation> configurationsData { get; init; } = [];

    public IReadOnlyList<VisualConfigurationRelation> ConfigurationsNames => configurationsData;

    private string Folder => $"{configRoute}/{Name}";

    /// <summary>Creates the dictionaries of the looks. If a name or id occurs twice, the first look counts.</summary>
    public void Initialization()
    {
        _byName = configurationsData.DistinctBy(static c => c.configName).ToDictionary(static c => c.configName, StringComparer.Ordinal);
        _byId = configurationsData.DistinctBy(static c => c.configId).ToDictionary(static c => c.configId);
    }

    public CharacterVisualConfigurationData? GetDataByName(string dataName)
    {
        if (_byName == null) Initialization();
        return Load(_byName!.GetValueOrDefault(dataName));
    }

    public CharacterVisualConfigurationData? GetDataById(int id)
    {
        if (_byId == null) Initialization();
        return Load(_byId!.GetValueOrDefault(id));
    }

    public IReadOnlyList<CharacterVisualConfigurationData> GetCharacterVisualConfigList() =>
        Resources.LoadAll<CharacterVisualConfigurationData>(Folder);

    /// <summary>Returns all looks whose name contains a word. An entry is null if the file of the look is missing.</summary>
    public List<CharacterVisualConfigurationData?> GetConfigurationSetByNameIncidences(string word) =>
        [.. configurationsData.Where(c => c.configName.Contains(word, StringComparison.Ordinal)).Select(Load)];

    private CharacterVisualConfigurationData? Load(VisualConfigurationRelation? relation) =>
        relation == null ? null : Resources.Load<CharacterVisualConfigurationData>($"{Folder}/{relation.configName}");
}

public sealed record VisualConfigurationRelation(string configName, int configId);

/// <summary>Finds the looks of an actor.</summary>
public static class ActorConfigurationHelper
{
    private static readonly ResetAtRestart _reset = new(static () => _byName = null);
    private static Dictionary<string, ActorVisualConfiguration>? _byName;

    public static void Init() => _byName = Resources.LoadAll<ActorVisualConfiguration>("ActorConfigurations")
        .DistinctBy(static c => c.characterName).ToDictionary(static c => c.characterName, StringComparer.Ordinal);

    public static ActorVisualConfiguration? GetConfigurationForActor(string actorName)
    {
        if (_byName == null) Init();
        return _byName!.GetValueOrDefault(actorName);
    }

    public static ActorVisualConfiguration? GetConfigurationForActor(Character character) => GetConfigurationForActor(character.NameText);
}
