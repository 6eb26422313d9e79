namespace Fernhallow.Tests;

using DovrinFramework; // here, or the game's own store of progress would be meant

public sealed class SaveFileTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly string _file;
    private readonly List<string> _events = [];

    public SaveFileTests() => _file = Path.Combine(App.PersistentFolder, "MyFileName.json");

    public void Dispose()
    {
        Resources.Register(SaveManagerConfig.AssetName, static () => null);
        _game.Dispose();
    }

    [Fact]
    public void Values_are_there_at_once_and_after_a_pause_also_in_the_next_process()
    {
        SaveManager.SaveOnQuit += () => SaveManager.Instance.Save(SaveKeys.LastExitTime, "noon, \"twelve\"");
        SaveManager.BeforeSyncSaveFile += () => _events.Add(File.Exists(_file) ? "late" : "before");
        SaveManager.Instance.Save("level", 7);
        SaveManager.Instance.Save("place", new Vector2(1.5f, -2));
        Assert.Equal(7, SaveManager.Instance.Load("level", 0));
        Assert.Equal("none", SaveManager.Instance.Load(SaveKeys.Timers, "none"));
        Loop.SetPaused(true);
        Assert.Equal(["before"], _events);

        _game.Restart(killed: true);
        Assert.Equal((7, new Vector2(1.5f, -2)), (SaveManager.Instance.Load("level", 0), SaveManager.Instance.Load("place", Vector2.Zero)));
        Assert.Equal("noon, \"twelve\"", SaveManager.Instance.Load("LastExitTime", ""));
        Assert.Equal(3, SaveManager.Instance.Load(SaveKeys.LastExitTime, 3)); // a text is no number
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"keys\":[\"level\"],\"val")]
    [InlineData("{\"keys\":[\"level\"],\"values\":[]}")]
    public void A_damaged_file_is_kept_aside_and_its_copy_is_used(string damage)
    {
        SaveManager.Instance.Save("level", 7);
        SaveManager.Instance.Sync();
        File.WriteAllText(_file, damage);
        _game.Restart(killed: true);
        SaveManager.OnLoadedSaveFile += () => _events.Add("loaded");
        Assert.Equal(7, SaveManager.Instance.Load("level", 0));
        Assert.Equal(["loaded"], _events);
        Assert.Equal(damage, File.ReadAllText(_file + ".unreadable"));
        _game.Restart(killed: true); // before anything was written
        Assert.Equal(7, SaveManager.Instance.Load("level", 0));

        // Without a copy the game goes on with a new file.
        File.WriteAllText(_file, damage);
        File.Delete(_file + ".backup");
        _game.Restart(killed: true);
        _game.Expect("could not be read");
        Assert.Equal(0, SaveManager.Instance.Load("level", 0));
        SaveManager.Instance.Sync();
    }

    [Fact]
    public void An_encrypted_file_opens_with_its_password_only_and_is_left_alone_by_any_other()
    {
        Begin(EncryptionType.AES, "acorn");
        SaveManager.Instance.Save("secret", "under the oak");
        SaveManager.Instance.Sync();
        var stored = File.ReadAllBytes(_file);
        Assert.DoesNotContain("oak", System.Text.Encoding.UTF8.GetString(stored));

        foreach (var type in Enum.GetValues<EncryptionType>())
        {
            Begin(type, "beech");
            _game.Expect("The password doesn't open");
            _game.Expect("Nothing was saved");
            Assert.Equal("", SaveManager.Instance.Load("secret", ""));
            SaveManager.Instance.Save("secret", "lost");
            SaveManager.Instance.Sync();
            Assert.Equal(stored, File.ReadAllBytes(_file));
        }

        stored[^1] ^= 1; // a damaged one has its copy
        File.WriteAllBytes(_file, stored);
        Begin(EncryptionType.AES, "acorn");
        Assert.Equal("under the oak", SaveManager.Instance.Load("secret", ""));
    }

    [Fact]
    public void A_cleared_file_is_empty_and_bytes_bring_its_values_back()
    {
        SaveManager.Instance.Save("level", 7);
        SaveManager.Instance.Sync();
        var bytes = SaveManager.Instance.GetFileSaveBytes();
        SaveManager.Instance.Clear();
        Assert.Equal(0, SaveManager.Instance.Load("level", 0));
        Assert.False(File.Exists(_file));
        Assert.False(SaveManager.Instance.IsSaveFileLoaded);
        SaveManager.Instance.InitializeUsingBytes(bytes);
        Assert.True(SaveManager.Instance.IsSaveFileLoaded);
        SaveManager.Instance.Sync();
        _game.Expect("Cant set save data");
        SaveManager.Instance.InitializeUsingBytes([1, 2, 3]);
        Assert.Equal(7, SaveManager.Instance.Load("level", 0));

        SaveManager.Instance.Save("level", 8);
        SaveManager.Instance = new SaveManager();
        SaveManager.Instance.LoadFile();
        Assert.Equal(7, SaveManager.Instance.Load("level", 0));
    }

    private void Begin(EncryptionType type, string password)
    {
        Resources.Register(SaveManagerConfig.AssetName, () => new SaveManagerConfig { encryptionType = type, password = password });
        _game.Restart(killed: true);
    }
}
