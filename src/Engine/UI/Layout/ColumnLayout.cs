namespace Fernhallow.Engine;

/// <summary>Children one below the other.</summary>
public sealed class ColumnLayout : LineLayout
{
    private protected override bool IsRow => false;
}
