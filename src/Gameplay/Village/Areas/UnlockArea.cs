namespace Fernhallow;

/// <summary>Dialogue command that opens an area of the forest. The dialogue continues when the area is open.</summary>
public sealed class UnlockArea : Command
{
    /// <summary>Id of the area. An empty text means the next area for sale.</summary>
    public string Area { get; set; } = "";
    public bool ShowTransition { get; set; } = true;

    public override bool Waits => true;

    public override string Summary => Area.Length == 0 ? "The next area" : Area;

    public override void OnEnter()
    {
        var areas = GridAreas_StateController.Instance.OrNull();
        var area = Area.Length == 0 ? areas?.GetNextAreaToUnlock() : areas?.GridController.GridAreas.Find(a => a.Id == Area);
        if (area == null || area.IsUnlocked) Continue();
        else areas!.UnlockArea(area, ShowTransition, Continuation());
    }
}
