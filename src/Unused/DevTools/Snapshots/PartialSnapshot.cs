namespace Fernhallow;

/// <summary>Selected variables of a save, which can be stored or shared without the others.</summary>
public sealed class PartialSnapshot(
    IReadOnlyList<snapComparison> selection, string key, string name, string description, int idServer) : Component
{
    public int idServer { get; } = idServer;
    public IReadOnlyList<snapComparison> selection { get; } = selection;
    public string key { get; } = key;
    public string snapName { get; } = name;
    public string description { get; } = description;
}
