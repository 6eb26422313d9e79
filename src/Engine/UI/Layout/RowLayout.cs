namespace Fernhallow.Engine;

/// <summary>Places the children next to each other.</summary>
public sealed class RowLayout : LineLayout
{
    private protected override bool IsRow => true;
}
