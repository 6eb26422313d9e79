namespace Fernhallow;

/// <summary>A pair of eyes. They are never sold.</summary>
public sealed class StoreEyeItemData() : StoreClotheItemData(ClothesCategoryType.Eyes1);
