namespace Fernhallow;

/// <summary>Look that belongs to a product of a store.</summary>
public sealed class ProductVisualConfiguration
{
    public int configId { get; init; } = -1;
    public ProductObject? product { get; init; }
}
