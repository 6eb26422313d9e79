namespace Fernhallow;

/// <summary>Stores all saved progress. The class initialises itself on first use.</summary>
public static partial class SaveManager
{
    public const string idToDelete = "ToDelete";

    private const string DefinitionsPath = "SaveManager/CollectionsNew";
    private const string SaveKey = "CollectionN";

    private static readonly Dictionary<string, object?> GlobalVars = [];
    private static SaveController? scritableSaveController;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        Initialized = LoadedEmpty = false;
        GlobalVars.Clear();
        scritableSaveController = null;
    });

    /// <summary>Raised after each load of the values.</summary>
    public static event Action? OnDeserializeSave;

    public static event Action? OnSaveRestoreBackUp;

    public static bool Initialized { get; private set; }

    /// <summary>Whether the last load found no saved values, so that a new village begins.</summary>
    public static bool LoadedEmpty { get; private set; }

    public static bool CollectionPlayerPrefExist => Preferences.Has(SaveKey);

    public static string CollectionPlayerPref { get => Preferences.GetText(SaveKey); set => Preferences.Set(SaveKey, value); }

    /// <summary>Returns earlier versions of the save, the latest first.</summary>
    internal static List<string> GetEarlierCollections() => Preferences.GetEarlierTexts(SaveKey);

    /// <summary>The table of all saved variables, with the loaded values.</summary>
    public static SaveController SaveScritableFile
    {
        get
        {
            Initialize();
            return scritableSaveController!;
        }
    }

    public static void Initialize()
    {
        if (Initialized) return;
        NumberText.UseCulture();
        scritableSaveController ??= GetSaveFileDefinition();
        if (scritableSaveController == null)
        {
            Log.Error($"{DefinitionsPath} is missing: nothing can be saved.");
            scritableSaveController = new SaveController();
        }
        scritableSaveController.Index();
        Initialized = true; // set first, because subscribers of the following event may use the class
        Deserialize();
    }

    public static SaveController? GetSaveFileDefinition() => Resources.Load<SaveController>(DefinitionsPath);

    /// <summary>
    /// Loads the table and the values again. If there is no save, a new village begins, and no earlier version of the save is restored.
    /// </summary>
    public static void RestartCollection()
    {
        if (!CollectionPlayerPrefExist) Preferences.StartNewSave();
        scritableSaveController = null;
        Initialized = false;
        Initialize();
    }

    /// <summary>Loads the values again.</summary>
    public static void Deserialize()
    {
        if (!Initialized)
        {
            Initialize();
            return;
        }
        scritableSaveController!.ReplaceValues([]);
        scritableSaveController.ReplaceValues(SaveRescue.Read(CollectionPlayerPref));
        if (!CollectionPlayerPrefExist) Serialize();
        OldSave();
        SaveMigrations.MigrateLoaded();
        LoadedEmpty = scritableSaveController.UserValuesCollection.Count == 0;
        OnDeserializeSave.Raise();
    }

    /// <summary>Saves the values now.</summary>
    public static void Serialize()
    {
        CollectionPlayerPref = SaveDocument.Write([.. SaveScritableFile.UserValuesCollection.Select(ConvertToDeclaredType)]);
        SaveController.StopSaveTimer();
    }

    /// <summary>
    /// Saves everything, including records that were changed without a call of <see cref="SavedRecord{T}.Save"/>. Needed before the save is
    /// copied.
    /// </summary>
    public static void SerializeAll()
    {
        SaveScritableFile.WriteLiveRecords();
        Serialize();
    }

    /// <summary>Saves all changes that are not saved yet. Called when the game may end at any moment.</summary>
    public static void SerializeIfDirty()
    {
        if (!Initialized) return;
        SaveScritableFile.WriteLiveRecords();
        if (SaveController.IsDirty) Serialize();
    }

    /// <summary>
    /// Converts a number that was saved with another type than the declared one. Otherwise the next start would consider the value damaged.
    /// </summary>
    private static UserVariableBase ConvertToDeclaredType(UserVariableBase stored) =>
        stored.value is { } text && GetPersistentVariableBase(stored.IdVariable) is { idType: var kind }
            && !SavedText.CanRead(text, kind) && SavedText.NearestValue(text, kind) is { } nearest
            ? new UserVariableBase(stored.idVariable, nearest) : stored;
}
