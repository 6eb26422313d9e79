namespace Fernhallow;

/// <summary>Differences between two saves in one collection of variables.</summary>
public sealed class snapComparison(string collection, List<varList>? variables = null)
{
    public string collection { get; } = collection;
    public List<varList> variables { get; } = variables ?? [];

    /// <summary>Whether any variable of the group is included. Setting this property includes or excludes all of them.</summary>
    public bool GroupIncluded
    {
        get => variables.Exists(static v => v.included);
        set => variables.ForEach(v => v.included = value);
    }
}
