namespace Fernhallow;

/// <summary>Manages the player's clothes: how many copies of each piece of clothing are in the wardrobe.</summary>
public sealed class ClothesInventoryController : Component
{
    internal const string RecordId = "70a39943-d440-42a7-9795-645404db9f14";

    private const int Unlimited = -1;

    private readonly SavedRecord<ClothesInventorySaveData> _record;

    public ClothesInventoryController() => _record = new(RecordId, CreateRecord);

    /// <summary>Raised with the id of a piece of clothing and its new number of copies.</summary>
    public static event Action<string, int>? OnClothesUpdated;

    public static event Action<bool>? NewClothesDiscovered;

    public static ClothesInventoryController Instance => Scenes.The<ClothesInventoryController>()!;

    public ClothesInventoryDatabase ClothesDatabase => field ??= Resources.Load<ClothesInventoryDatabase>(ClothesInventoryDatabase.Path)!;

    public ClothesInventorySaveData SavedData => _record.Value;

    public void AddClothesToInventory(string newClothesID, int amount, bool NewClothes)
    {
        if (Find(newClothesID) is not { } known)
            SavedData.Inventory.Add(new ClothesInventoryData { ClothesID = newClothesID, ClothesAmount = amount });
        else if (known.ClothesAmount == Unlimited) return;
        else Set(known, known.ClothesAmount + amount);
        if (NewClothes) Mark(true);
        SaveData();
    }

    public void RemoveClothesFromInventory(string clothesID, int amount)
    {
        var known = Find(clothesID);
        if (known?.ClothesAmount == Unlimited) return;
        if (known != null) Set(known, Math.Max(0, known.ClothesAmount - amount));
        SaveData();
    }

    public StoreClotheItemData? GetClothesByID(string id) => ClothesDatabase.GetClothesDataByID(id);

    public int GetInventoryAmountByID(string id) => Find(id)?.ClothesAmount ?? 0;

    /// <summary>Whether the player owns the piece of clothing, even if figures are wearing all copies.</summary>
    internal bool Has(string id) => Find(id) != null;

    public int GetClothesInInventory() => SavedData.Inventory.Count;

    public List<StoreClotheItemData> GetClothesInInventoryByCategory(ClothesCategoryType category) =>
        [.. ClothesDatabase.GetAllClothesByType(category).Where(c => Has(c.ClothesID))];

    public bool HasNewClothesInInventory() => SavedData.HasDiscoveredNewClothes;

    public void SwapCharactersClothes(string oldClothesID, string newClothesID)
    {
        RemoveClothesFromInventory(newClothesID, 1);
        RemoveClothesToCharacter(oldClothesID);
    }

    /// <summary>
    /// Returns a piece of clothing to the wardrobe after a figure has taken it off. Clothes in which a neighbour arrived are ignored,
    /// because they are not part of the wardrobe.
    /// </summary>
    public void RemoveClothesToCharacter(string oldClothes)
    {
        if (GetClothesByID(oldClothes) != null) AddClothesToInventory(oldClothes, 1, NewClothes: false);
    }

    public void UpdateClothesDataUI()
    {
        foreach (var entry in SavedData.Inventory.ToArray()) OnClothesUpdated.Raise(entry.ClothesID, entry.ClothesAmount);
    }

    public void SaveData() => _record.Save();

    /// <summary>Removes the mark for new clothes, because the player has opened the wardrobe.</summary>
    public void OnClothesInventoryOpen()
    {
        Mark(false);
        SaveData();
    }

    protected override void OnStarted()
    {
        // Removes eyes, and the clothes in which neighbours arrived. Only older versions stored them here.
        SavedData.Inventory.RemoveAll(e => e.ClothesID == OwnClotheItemData.OwnID
            || GetClothesByID(e.ClothesID)?.ClothesCategory == ClothesCategoryType.Eyes1);
        foreach (var given in ClothesDatabase.DefaultClothes)
        {
            // Adds default clothes that didn't exist when the game was saved.
            if (Find(given.Clothes.ClothesID) == null) SavedData.Inventory.Add(Entry(given));
        }
        Listen<Action<string>>(OnClothesAdded, static l => CharacterClothesController.OnClothesAdded += l, static l =>
            CharacterClothesController.OnClothesAdded -= l);
        Listen<Action<string>>(OnClothesRemoved, static l => CharacterClothesController.OnClothesRemoved += l, static l =>
            CharacterClothesController.OnClothesRemoved -= l);
        Listen(() => InventoryClothesUI.OnClothesInventoryOpen += OnClothesInventoryOpen,
            () => InventoryClothesUI.OnClothesInventoryOpen -= OnClothesInventoryOpen);
        NewClothesDiscovered.Raise(SavedData.HasDiscoveredNewClothes);
    }

    private static ClothesInventoryData Entry(DefaultClothesData given) =>
        new() { ClothesID = given.Clothes.ClothesID, ClothesAmount = given.Amount };

    private static void Set(ClothesInventoryData entry, int amount)
    {
        entry.ClothesAmount = amount;
        OnClothesUpdated.Raise(entry.ClothesID, amount);
    }

    private ClothesInventorySaveData CreateRecord() => new() { Inventory = [.. ClothesDatabase.DefaultClothes.Select(Entry)] };

    private ClothesInventoryData? Find(string id) => SavedData.Inventory.Find(e => e.ClothesID == id);

    private void Mark(bool isNew)
    {
        SavedData.HasDiscoveredNewClothes = isNew;
        NewClothesDiscovered.Raise(isNew);
    }

    private void OnClothesAdded(string id)
    {
        if (GetClothesByID(id) != null) AddClothesToInventory(id, 1, NewClothes: false);
    }

    private void OnClothesRemoved(string id)
    {
        if (GetClothesByID(id) != null) RemoveClothesFromInventory(id, 1);
    }
}
