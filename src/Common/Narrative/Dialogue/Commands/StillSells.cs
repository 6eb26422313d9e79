namespace Fernhallow;

/// <summary>
/// Checks whether a store has a product that the player can still buy and has a purpose for. If not, the commands after this one are
/// skipped.
/// </summary>
public sealed class StillSells : ConditionCommand
{
    public string Store { get; set; } = "";

    public override bool HasNeededProperties => Store.Length > 0;

    public override bool Evaluate() => DialogueStores.Find(Store) is { } store && store.GetAllProducts()
        .Any(p => store.Offer(p.index, isProduct: true) is { IsAvailable: true, IsFull: false, HasUse: true });
}
