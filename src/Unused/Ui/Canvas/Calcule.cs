namespace Fernhallow;

/// <summary>
/// Sets the cell size of a grid so that two cells fill the popup: side by side in wide windows, and one above the other in high ones.
/// </summary>
public sealed class Calcule : FitsScreen
{
    public required GridLayout Grid { get; init; }

    protected override void Fit()
    {
        if (Owner.Parent?.Parent?.Parent is not { } above) return;
        var room = above.RectAbove().Size / (IsLandscape ? new Vector2(2, 1) : new Vector2(1, 2));
        Grid.CellSize = room - Grid.Spacing - Grid.Padding.Sum;
        Layouts.UpdateNow(Grid.Owner);
    }
}
