namespace Fernhallow;

/// <summary>Activity of neighbours at an <see cref="InteractionSpot"/>, with its name and its permanent id.</summary>
public readonly record struct InteractionAction(
    [property: Holds("buildings.animation")] string name, [property: Holds("saved")] string guid);

/// <summary>Marks a text that holds the id of an <see cref="InteractionAction"/>.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class InteractionActionAttribute : Attribute;

/// <summary>List of all activities that are possible at an <see cref="InteractionSpot"/>.</summary>
public sealed class InteractionActions : DataAsset
{
    public const string RESOURCES_FILE_NAME = "InteractionActions";

    private string[] _actionNames = [];
    private string[] _actionGUIDs = [];
    private Dictionary<string, InteractionAction> _actionsByGUID = [];

    public IReadOnlyList<InteractionAction> actions { get; set; } = [];

    public string[] ActionNames => IsFresh(_actionNames.Length) ? _actionNames : _actionNames = [.. actions.Select(static a => a.name)];

    public string[] ActionGUIDs => IsFresh(_actionGUIDs.Length) ? _actionGUIDs : _actionGUIDs = [.. actions.Select(static a => a.guid)];

    public IReadOnlyDictionary<string, InteractionAction> ActionsByGUID =>
        IsFresh(_actionsByGUID.Count) ? _actionsByGUID : _actionsByGUID = actions.ToDictionary(static a => a.guid, StringComparer.Ordinal);

    private bool IsFresh(int known) => known > 0 && known == actions.Count;
}
