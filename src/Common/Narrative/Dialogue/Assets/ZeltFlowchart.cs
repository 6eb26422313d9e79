namespace Fernhallow;

/// <summary>A flowchart of the game: it may hold others, of which one is picked by its number.</summary>
public sealed class ZeltFlowchart : Flowchart
{
    internal const string ChildName = "Flowchart_";

    /// <summary>Named "Flowchart_" and a number.</summary>
    public List<Flowchart> ChildFlowcharts { get; set; } = [];

    /// <summary>The tap on the village that uses it, if one does.</summary>
    public Component? OwnerController { get; private set; }

    public void SetInteractionController(Component? owner) => OwnerController = owner;

    /// <summary>Runs the block "Init" of a child.</summary>
    /// <returns>The child, or null when there is none with this number.</returns>
    public Flowchart? ExecuteFlowchartById(int id)
    {
        var child = ChildFlowcharts.Find(c => c.Owner.Name == ChildName + id.ToInvariant());
        child?.ExecuteBlock("Init");
        return child;
    }

    public override void StopAllBlocks()
    {
        base.StopAllBlocks();
        foreach (var child in ChildFlowcharts) child.StopAllBlocks();
    }
}
