/*
 * Checks that SaveManager keeps its values over restarts, and what it does with damaged, encrypted
 * and cleared files. Save only changes the values in memory; Sync, or pausing the game, writes
 * them to the file. After a restart the file is read when a value is first needed, so handlers and
 * expected messages are set up between the restart and the first Load.
 */
namespace Fernhallow.Tests;

// This line is inside the namespace, because SaveManager would otherwise mean the class of the same name in Fernhallow.
using DovrinFramework;

public sealed class SaveFileTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly string _file;
    private readonly List<string> _events = [];

    public SaveFileTests() => _file = Path.Combine(App.PersistentFolder, "MyFileName.json");

    public void Dispose()
    {
        // Resources outlives a single test, so a configuration registered by RestartWith has to be
        // removed, or the next test would start with its encryption and password.
        Resources.Register(SaveManagerConfig.AssetName, static () => null);
        _game.Dispose();
    }

    [Fact]
    public void Saved_values_are_available_at_once_and_after_a_restart()
    {
        SaveManager.SaveOnQuit += () => SaveManager.Instance.Save(SaveKeys.LastExitTime, "noon, \"twelve\"");
        SaveManager.BeforeSyncSaveFile += () => _events.Add(File.Exists(_file) ? "late" : "before");
        SaveManager.Instance.Save("level", 7);
        SaveManager.Instance.Save("place", new Vector2(1.5f, -2));
        Assert.Equal(7, SaveManager.Instance.Load("level", 0));
        Assert.Equal("none", SaveManager.Instance.Load(SaveKeys.Timers, "none"));
        // Pausing raises SaveOnQuit and then writes the file, so the exit time is stored although
        // the game is killed afterwards. The single "before" shows that BeforeSyncSaveFile came
        // once, while there was no file yet.
        Loop.SetPaused(true);
        Assert.Equal(["before"], _events);

        _game.Restart(killed: true);
        Assert.Equal((7, new Vector2(1.5f, -2)), (SaveManager.Instance.Load("level", 0), SaveManager.Instance.Load("place", Vector2.Zero)));
        // The value was saved with an enum key and is found by the name of that key. Its comma and
        // quotes have to survive the file format.
        Assert.Equal("noon, \"twelve\"", SaveManager.Instance.Load("LastExitTime", ""));
        Assert.Equal(3, SaveManager.Instance.Load(SaveKeys.LastExitTime, 3)); // a text can't be read as a number
    }

    /// <summary>
    /// The three kinds of damage are an empty file, a file that breaks off in the middle, and
    /// readable JSON with one key but no value for it.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("{\"keys\":[\"level\"],\"val")]
    [InlineData("{\"keys\":[\"level\"],\"values\":[]}")]
    public void A_damaged_file_is_set_aside_and_replaced_by_its_backup(string damage)
    {
        SaveManager.Instance.Save("level", 7);
        // A single Sync has to be enough to create the backup as well, since the file is damaged
        // right after it.
        SaveManager.Instance.Sync();
        File.WriteAllText(_file, damage);
        _game.Restart(killed: true);
        SaveManager.OnLoadedSaveFile += () => _events.Add("loaded");
        Assert.Equal(7, SaveManager.Instance.Load("level", 0));
        Assert.Equal(["loaded"], _events);
        Assert.Equal(damage, File.ReadAllText(_file + ".unreadable"));
        _game.Restart(killed: true); // nothing was written since the last restart
        Assert.Equal(7, SaveManager.Instance.Load("level", 0));

        // Without a backup, the game continues with a new file.
        File.WriteAllText(_file, damage);
        File.Delete(_file + ".backup");
        _game.Restart(killed: true);
        _game.Expect("could not be read");
        Assert.Equal(0, SaveManager.Instance.Load("level", 0));
        SaveManager.Instance.Sync();
    }

    [Fact]
    public void A_wrong_password_neither_opens_nor_changes_an_encrypted_file()
    {
        RestartWith(EncryptionType.AES, "acorn");
        SaveManager.Instance.Save("secret", "under the oak");
        SaveManager.Instance.Sync();
        var stored = File.ReadAllBytes(_file);
        Assert.DoesNotContain("oak", System.Text.Encoding.UTF8.GetString(stored));

        // The wrong password is tried with each encryption type, as a change of type must not
        // overwrite the file either. Load gives the default, and Save and Sync leave the bytes as
        // they were.
        foreach (var type in Enum.GetValues<EncryptionType>())
        {
            RestartWith(type, "beech");
            _game.Expect("The password doesn't open");
            _game.Expect("Nothing was saved");
            Assert.Equal("", SaveManager.Instance.Load("secret", ""));
            SaveManager.Instance.Save("secret", "lost");
            SaveManager.Instance.Sync();
            Assert.Equal(stored, File.ReadAllBytes(_file));
        }

        // Flipping one bit of the last byte is enough to make the file count as damaged. The right
        // password then finds the value in the backup, which the attempts above must have left
        // intact.
        stored[^1] ^= 1; // the game reads the backup of a damaged file
        File.WriteAllBytes(_file, stored);
        RestartWith(EncryptionType.AES, "acorn");
        Assert.Equal("under the oak", SaveManager.Instance.Load("secret", ""));
    }

    [Fact]
    public void The_values_of_a_cleared_file_can_be_restored_from_its_bytes()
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
        // Bytes that can't be read are refused with a message, and the values loaded before stay
        // in place.
        SaveManager.Instance.InitializeUsingBytes([1, 2, 3]);
        Assert.Equal(7, SaveManager.Instance.Load("level", 0));

        // The 8 is never synced, so a new instance that reads the file finds the 7 again.
        SaveManager.Instance.Save("level", 8);
        SaveManager.Instance = new SaveManager();
        SaveManager.Instance.LoadFile();
        Assert.Equal(7, SaveManager.Instance.Load("level", 0));
    }

    private void RestartWith(EncryptionType type, string password)
    {
        // The configuration has to be registered before the restart, so that the restarted game
        // already uses it.
        Resources.Register(SaveManagerConfig.AssetName, () => new SaveManagerConfig { encryptionType = type, password = password });
        _game.Restart(killed: true);
    }
}
