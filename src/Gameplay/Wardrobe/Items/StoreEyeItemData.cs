namespace Fernhallow;

/// <summary>Pair of eyes for the player's figure. Eyes are never sold.</summary>
public sealed class StoreEyeItemData() : StoreClotheItemData(ClothesCategoryType.Eyes1);
