namespace Fernhallow;

/// <summary>The one store of all saved progress. It comes up by itself on its first use.</summary>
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

    /// <summary>After every load of the values.</summary>
    public static event Action? OnDeserializeSave;

    public static event Action? OnSaveRestoreBackUp;

    public static bool Initialized { get; private set; }

    /// <summary>The last load found no value: a new game begins.</summary>
    public static bool LoadedEmpty { get; private set; }

    public static bool CollectionPlayerPrefExist => Preferences.Has(SaveKey);

    public static string CollectionPlayerPref { get => Preferences.GetText(SaveKey); set => Preferences.Set(SaveKey, value); }

    /// <summary>The save as earlier states hold it, the latest first.</summary>
    internal static List<string> GetEarlierCollections() => Preferences.GetEarlierTexts(SaveKey);

    /// <summary>The loaded table with the values.</summary>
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
        Initialized = true; // first: those who hear of the loaded values may use the store
        Deserialize();
    }

    public static SaveController? GetSaveFileDefinition() => Resources.Load<SaveController>(DefinitionsPath);

    /// <summary>Begins again with the definitions and with what the preferences hold now. When that is nothing, no earlier state
    /// brings it back.</summary>
    public static void RestartCollection()
    {
        if (!CollectionPlayerPrefExist) Preferences.StartNewSave();
        scritableSaveController = null;
        Initialized = false;
        Initialize();
    }

    /// <summary>Reads the values again.</summary>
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

    /// <summary>Writes the values now.</summary>
    public static void Serialize()
    {
        CollectionPlayerPref = SaveDocument.Write([.. SaveScritableFile.UserValuesCollection.Select(ConvertToDeclaredType)]);
        SaveController.StopSaveTimer();
    }

    /// <summary>Writes everything, also records in which something changed without a word: a copy is about to be made.</summary>
    public static void SerializeAll()
    {
        SaveScritableFile.WriteLiveRecords();
        Serialize();
    }

    /// <summary>Writes what is not saved yet: the game may be over in a moment.</summary>
    public static void SerializeIfDirty()
    {
        if (!Initialized) return;
        SaveScritableFile.WriteLiveRecords();
        if (SaveController.IsDirty) Serialize();
    }

    /// <summary>A number that was written as another kind, which the next start would take for damage.</summary>
    private static UserVariableBase ConvertToDeclaredType(UserVariableBase stored) =>
        stored.value is { } text && GetPersistentVariableBase(stored.IdVariable) is { idType: var kind }
            && !SavedText.CanRead(text, kind) && SavedText.NearestValue(text, kind) is { } nearest
            ? new UserVariableBase(stored.idVariable, nearest) : stored;
}
