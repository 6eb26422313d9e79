using Fernhallow;

// Keeps its own namespace: the game's progress lies in another SaveManager.
namespace DovrinFramework;

/// <summary>
/// A small save file of its own: typed values by key. They reach the disk with <see cref="Sync"/> and whenever the application is paused.
/// The village is saved by <see cref="Fernhallow.SaveManager"/>.
/// </summary>
public sealed class SaveManager : Component
{
    private static readonly ResetAtRestart _reset = new(static () => _instance = null);

    private static SaveManager? _instance;

    private readonly SaveManagerConfig saveConfig = Resources.Load<SaveManagerConfig>(SaveManagerConfig.AssetName) ?? new();
    private readonly KeyedFile myFile;

    public SaveManager() => myFile = new KeyedFile(Path.Combine(App.PersistentFolder, saveConfig.FileName), saveConfig.SaveSettings);

    public static event Action? OnLoadedSaveFile;
    public static event Action? BeforeSyncSaveFile;
    public static event Action? SaveOnQuit;
    public static event Action? OnSaveKey;
    public static event Action? OnDeleteKey;

    /// <summary>Made, with what is stored, at its first use.</summary>
    public static SaveManager Instance
    {
        get
        {
            if (_instance.Alive()) return _instance;
            _instance = new SaveManager();
            _instance.LoadFile();
            Scenes.Add(new SceneObject(nameof(SaveManager)) { Components = { _instance } }).KeepAcrossScenes();
            return _instance;
        }
        set => _instance = value;
    }

    /// <summary>The values came from bytes, or from <see cref="InitializeEmptyFile"/>.</summary>
    public bool IsSaveFileLoaded { get; private set; }

    /// <summary>The key in the file.</summary>
    public string GetKeyString(SaveKeys saveKey) => saveConfig.GetKeyString(saveKey);

    public void Save<T>(SaveKeys saveKey, T value) => Save(GetKeyString(saveKey), value);

    public void Save<T>(string saveKey, T value)
    {
        myFile.Values[saveKey] = RecordJson.Write(value);
        OnSaveKey.Raise();
    }

    public T Load<T>(SaveKeys saveKey, T defaultValue) => Load(GetKeyString(saveKey), defaultValue);

    /// <summary>The stored value; the default also when something else is stored.</summary>
    public T Load<T>(string saveKey, T defaultValue)
    {
        if (!myFile.Values.TryGetValue(saveKey, out var text)) return defaultValue;
        try
        {
            return RecordJson.Read<T>(text) ?? defaultValue;
        }
        catch (FormatException fault)
        {
            Log.Warning($"\"{saveKey}\" is no {typeof(T).Name}: {fault.Message}");
            return defaultValue;
        }
    }

    public bool KeyExists(SaveKeys saveKey) => myFile.Values.ContainsKey(GetKeyString(saveKey));

    public void DeleteKey(SaveKeys saveKey) => DeleteKey(GetKeyString(saveKey));

    public void DeleteKey(string saveKey)
    {
        myFile.Values.Remove(saveKey);
        OnDeleteKey.Raise();
    }

    /// <summary>Writes everything to the disk.</summary>
    public void Sync()
    {
        BeforeSyncSaveFile.Raise();
        myFile.Write();
    }

    public void Clear() => myFile.Clear();

    /// <summary>Goes back to what is stored.</summary>
    public void LoadFile()
    {
        if (myFile.Read()) OnLoadedSaveFile.Raise();
    }

    /// <summary>Everything as bytes, for <see cref="InitializeUsingBytes"/>.</summary>
    public byte[] GetFileSaveBytes() => myFile.Bytes;

    /// <summary>Takes over all values from bytes. Bytes that can't be read change nothing on the disk.</summary>
    public void InitializeUsingBytes(byte[] fileData)
    {
        Log.Info("Set Save Data using bytes data".SetColor(new Color(0, 0, 1)));
        try
        {
            myFile.Bytes = fileData;
            IsSaveFileLoaded = true;
            OnLoadedSaveFile.Raise();
        }
        catch (Exception fault) when (fault is FormatException or InvalidOperationException)
        {
            Log.Error("Cant set save data using bytes, create a new file");
            InitializeEmptyFile();
        }
    }

    /// <summary>Drops what was not written and begins with the stored file, or with a new one.</summary>
    public void InitializeEmptyFile()
    {
        myFile.Values.Clear();
        myFile.Read();
        IsSaveFileLoaded = true;
        OnLoadedSaveFile.Raise();
        Sync();
    }

    protected override void OnPause(bool paused)
    {
        if (!paused) return;
        SaveOnQuit.Raise();
        Sync();
    }
}
