namespace Fernhallow.Wardrobe;

/// <summary>What both stores' boxes have in common.</summary>
public interface IStoreBox
{
    string Id { get; }
    int Price { get; }
    CurrencyType CurrencyType { get; }
    OfferTiming Timing { get; }
}
