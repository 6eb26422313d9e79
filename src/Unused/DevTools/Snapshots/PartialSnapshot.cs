namespace Fernhallow;

/// <summary>Some variables of a save, chosen to be kept or shared without the rest.</summary>
public sealed class PartialSnapshot(
    IReadOnlyList<snapComparison> selection, string key, string name, string description, int idServer) : Component
{
    public int idServer { get; } = idServer;
    public IReadOnlyList<snapComparison> selection { get; } = selection;
    public string key { get; } = key;
    public string snapName { get; } = name;
    public string description { get; } = description;
}
