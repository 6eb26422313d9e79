using Fernhallow;

// This namespace keeps the class apart from Fernhallow.SaveManager, which saves the progress of the game.
namespace DovrinFramework;

/// <summary>
/// Small save file with typed values by key. It is written when <see cref="Sync"/> is called, and whenever the game is paused. The village
/// is saved by <see cref="Fernhallow.SaveManager"/>.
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

    /// <summary>The only instance. It is created at its first use, and loads the stored values.</summary>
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

    /// <summary>Whether the values were set by <see cref="InitializeUsingBytes"/> or <see cref="InitializeEmptyFile"/>.</summary>
    public bool IsSaveFileLoaded { get; private set; }

    /// <summary>Name of the key in the file.</summary>
    public string GetKeyString(SaveKeys saveKey) => saveConfig.GetKeyString(saveKey);

    public void Save<T>(SaveKeys saveKey, T value) => Save(GetKeyString(saveKey), value);

    public void Save<T>(string saveKey, T value)
    {
        myFile.Values[saveKey] = RecordJson.Write(value);
        OnSaveKey.Raise();
    }

    public T Load<T>(SaveKeys saveKey, T defaultValue) => Load(GetKeyString(saveKey), defaultValue);

    /// <summary>Returns a stored value. If there is none, or if it has another type, the default is returned.</summary>
    public T Load<T>(string saveKey, T defaultValue)
    {
        if (!myFile.Values.TryGetValue(saveKey, out var text)) return defaultValue;
        try
        {
            return RecordJson.Read<T>(text) ?? defaultValue;
        }
        catch (FormatException exception)
        {
            Log.Warning($"\"{saveKey}\" is no {typeof(T).Name}: {exception.Message}");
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

    /// <summary>Writes all values to the disk.</summary>
    public void Sync()
    {
        BeforeSyncSaveFile.Raise();
        myFile.Write();
    }

    public void Clear() => myFile.Clear();

    /// <summary>Loads the stored values again. Changes that were not written are lost.</summary>
    public void LoadFile()
    {
        if (myFile.Read()) OnLoadedSaveFile.Raise();
    }

    /// <summary>All values as bytes, for <see cref="InitializeUsingBytes"/>.</summary>
    public byte[] GetFileSaveBytes() => myFile.Bytes;

    /// <summary>Replaces all values with those in the bytes. If the bytes can't be read, the stored file is loaded instead.</summary>
    public void InitializeUsingBytes(byte[] fileData)
    {
        Log.Info("Set Save Data using bytes data".SetColor(new Color(0, 0, 1)));
        try
        {
            myFile.Bytes = fileData;
            IsSaveFileLoaded = true;
            OnLoadedSaveFile.Raise();
        }
        catch (Exception exception) when (exception is FormatException or InvalidOperationException)
        {
            Log.Error("Cant set save data using bytes, create a new file");
            InitializeEmptyFile();
        }
    }

    /// <summary>Discards changes that were not written, and loads the stored file. If there is none, an empty file is written.</summary>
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
