namespace Fernhallow;

/// <summary>The look that a thing from a store stands for.</summary>
public sealed class ProductVisualConfiguration
{
    public int configId { get; init; } = -1;
    public ProductObject? product { get; init; }
}
