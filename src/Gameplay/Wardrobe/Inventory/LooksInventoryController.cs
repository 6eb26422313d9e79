/*
 * Keeps the ids of the owned hair styles and hair colours in one saved record, with a flag for
 * each of the two lists that marks new looks. OnStarted loads the record and adds missing default
 * looks. The two Add methods then extend a list, set its flag if asked, save, and raise the event,
 * in that order. The record holds only ids; the data of a look comes from LookCatalogue.
 */
namespace Fernhallow;

/// <summary>Manages the hair styles and hair colours that the player owns.</summary>
public sealed class LooksInventoryController : Component
{
    internal const string RecordId = "3047661a-f00a-404c-93f1-b04ceeac611f";

    /// <summary>
    /// DefaultLooksSaveData builds a new object on each call, so the record doesn't share its lists
    /// with the defaults that LoadData compares.
    /// </summary>
    private readonly SavedRecord<LooksInventorySaveData> _record =
        new(RecordId, static () => DefaultLooksSaveData);

    /// <summary>Raised after a look has been added, even if the player already owned it.</summary>
    public static event Action? NewClothesDiscovered;

    public static LooksInventoryController Instance => Scenes.The<LooksInventoryController>()!;

    /// <summary>New save data with the looks that every player has from the start.</summary>
    public static LooksInventorySaveData DefaultLooksSaveData => new()
    {
        HairStyleInventory = [.. LookCatalogue.Default.DefaultHairStylesInInventory.Select(static s =>
            new HairStylesInventoryData { HairStyleID = s.ID })],
        HairColorInventory = [.. LookCatalogue.Default.DefaultHairColorsInInventory.Select(static c =>
            new HairColorsInventoryData { HairColorID = c.ID })],
    };

    public LooksInventorySaveData SavedData => _record.Value;

    public void AddHairColorToInventory(string newHairColorID, bool showNewHairColorIcon)
    {
        // Keeps ids unique. For an id that is already owned only this step is skipped; the flag
        // can still be set, and the record is still saved.
        if (!IsHairColorInInventory(newHairColorID))
            SavedData.HairColorInventory.Add(new HairColorsInventoryData { HairColorID = newHairColorID });
        // Must come before SaveData, because it changes only the data in memory.
        if (showNewHairColorIcon) SaveNewHairColorWarning();
        SaveData();
        // Raised last, so that listeners who read the inventory find the new look and the flag.
        NewClothesDiscovered.Raise();
    }

    public void AddHairStyleToInventory(string newHairStyleID, bool showNewHairStyleIcon)
    {
        if (!IsHairStyleInInventory(newHairStyleID))
            SavedData.HairStyleInventory.Add(new HairStylesInventoryData { HairStyleID = newHairStyleID });
        if (showNewHairStyleIcon) SaveNewHairStyleWarning();
        SaveData();
        NewClothesDiscovered.Raise();
    }

    public bool IsHairColorInInventory(string hairColorID) => SavedData.HairColorInventory.Exists(c => c.HairColorID == hairColorID);

    public bool IsHairStyleInInventory(string hairStyleID) => SavedData.HairStyleInventory.Exists(s => s.HairStyleID == hairStyleID);

    /// <summary>
    /// Returns a new list, so callers can change it without changing the saved data.
    /// </summary>
    public List<string> GetAllHairColorsID() => [.. SavedData.HairColorInventory.Select(static c => c.HairColorID)];

    public List<string> GetAllHairStylesID() => [.. SavedData.HairStyleInventory.Select(static s => s.HairStyleID)];

    /// <summary>
    /// Searches the catalogue and not the inventory, so it also finds looks that the player doesn't
    /// own. Null for an unknown id and for the id of another kind of look.
    /// </summary>
    public AvatarHairColorData? GetHairColorByID(string id) => LookCatalogue.Find<AvatarHairColorData>(id);

    public AvatarHairStyleData? GetHairStyleByID(string id) => LookCatalogue.Find<AvatarHairStyleData>(id);

    public bool HasNewHairColorInInventory() => SavedData.HasDiscoveredNewHairColor;

    public bool HasNewHairStyleInInventory() => SavedData.HasDiscoveredNewHairStyle;

    public void OnHairColorInventoryOpen() => _record.Change(static r => r.HasDiscoveredNewHairColor = false);

    public void OnHairStyleInventoryOpen() => _record.Change(static r => r.HasDiscoveredNewHairStyle = false);

    /// <summary>
    /// Sets the flag in memory only. The caller has to call SaveData afterwards, as
    /// AddHairColorToInventory does.
    /// </summary>
    public void SaveNewHairColorWarning() => SavedData.HasDiscoveredNewHairColor = true;

    public void SaveNewHairStyleWarning() => SavedData.HasDiscoveredNewHairStyle = true;

    public void OnHairColorAdded(string colorID) => AddHairColorToInventory(colorID, showNewHairColorIcon: false);

    public void OnHairStyleAdded(string styleID) => AddHairStyleToInventory(styleID, showNewHairStyleIcon: false);

    /// <summary>
    /// Loads the record. Looks that every player has from the start are added if the save comes from a version in which they had a price.
    /// </summary>
    public void LoadData()
    {
        // Comes first, so that the defaults are compared with the saved looks.
        _record.Load();
        var start = DefaultLooksSaveData;
        // The filter runs while the list grows, so each check also sees looks added just before.
        // Saved styles a and b with defaults b and c give a, b, c. The result isn't saved here;
        // later loads repeat the step if needed.
        SavedData.HairStyleInventory.AddRange(start.HairStyleInventory.Where(s => !IsHairStyleInInventory(s.HairStyleID)));
        SavedData.HairColorInventory.AddRange(start.HairColorInventory.Where(c => !IsHairColorInInventory(c.HairColorID)));
    }

    public void SaveData() => _record.Save();

    protected override void OnStarted() => LoadData();
}
