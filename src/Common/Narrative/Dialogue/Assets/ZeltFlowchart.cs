namespace Fernhallow;

/// <summary>A flowchart of the game. It may contain other flowcharts, which are started by their numbers.</summary>
public sealed class ZeltFlowchart : Flowchart
{
    internal const string ChildName = "Flowchart_";

    /// <summary>The flowcharts inside this one. Their objects are named "Flowchart_" and a number.</summary>
    public List<Flowchart> ChildFlowcharts { get; set; } = [];

    /// <summary>The component that handles the tap which started the flowchart. Null if no tap started it.</summary>
    public Component? OwnerController { get; private set; }

    public void SetInteractionController(Component? owner) => OwnerController = owner;

    /// <summary>Starts the block "Init" of a flowchart inside this one.</summary>
    /// <returns>The started flowchart, or null if there is none with this number.</returns>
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
