namespace Fernhallow.Engine;

/// <summary>Places the children below each other.</summary>
public sealed class ColumnLayout : LineLayout
{
    private protected override bool IsRow => false;
}
