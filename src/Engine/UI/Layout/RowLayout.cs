namespace Fernhallow.Engine;

/// <summary>Children side by side.</summary>
public sealed class RowLayout : LineLayout
{
    private protected override bool IsRow => true;
}
