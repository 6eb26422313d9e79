/*
 * These tests check where saves are stored on Linux and how UserFolder.MoveOldSaves brings saves
 * from older places, such as the temporary folder, to the data folder. The constructor points HOME
 * and TMPDIR into a folder of its own, so real saves are not touched, and Dispose restores them.
 * Tests write a save with WriteSave and play the next start of the game with ReadCoins, which
 * moves old saves and opens the folder that the move returns. That is the new folder after a move,
 * or the old one if the save has to stay there.
 */
using System.Runtime.Versioning;

namespace Fernhallow.Engine.Tests;

public sealed class UserFolderTests : IDisposable
{
    private const string OnlyLinux = "Elsewhere a village has always lain in one place.";

    private static readonly string[] _names = ["HOME", "XDG_DATA_HOME", "TMPDIR"];

    private readonly HeadlessGame _game = new();
    /// <summary>
    /// The values are in the order of _names, and Dispose relies on the same index. Null means that
    /// a variable wasn't set, and setting it to null removes it again.
    /// </summary>
    private readonly string?[] _before = [.. _names.Select(Environment.GetEnvironmentVariable)];
    /// <summary>
    /// A test may change the static user id to play another user, so the real one is kept for
    /// Dispose.
    /// </summary>
    private readonly uint _user = FileOwnership.UserId;
    private readonly string _root = Directory.CreateTempSubdirectory("user").FullName;

    public UserFolderTests()
    {
        // The runtime creates all its pipes in the temporary folder of the first pipe. So the first pipe is created here, before TMPDIR is
        // set to a folder that the test deletes.
        using (ProcessLock.Claim(_root)) { }
        Environment.SetEnvironmentVariable("HOME", PathOf("home"));
        Environment.SetEnvironmentVariable("XDG_DATA_HOME", null);
        Environment.SetEnvironmentVariable("TMPDIR", Directory.CreateDirectory(PathOf("shared")).FullName);
    }

    public void Dispose()
    {
        // The preferences may still be open in a folder below _root, so they are closed before it
        // is deleted.
        Preferences.Close();
        for (var i = 0; i < _names.Length; i++) Environment.SetEnvironmentVariable(_names[i], _before[i]);
        FileOwnership.UserId = _user;
        Directory.Delete(_root, recursive: true);
        _game.Dispose();
    }

    private string PathOf(string name) => Path.Combine(_root, name);

    private static void WriteSave(string folder, int coins)
    {
        Preferences.Open(folder);
        Preferences.Set("coins", coins);
        Preferences.Close();
    }

    /// <summary>
    /// Returns what the action writes to the error output. This is separate from the log of the
    /// game, which some tests check as well.
    /// </summary>
    private static string WarningOf(Action action)
    {
        var (before, output) = (Console.Error, new StringWriter());
        Console.SetError(output);
        action();
        Console.SetError(before);
        return output.ToString();
    }

    private int ReadCoins(string folder)
    {
        // The preferences stay open afterwards, so a test can go on to change the save as a
        // running game would, wherever it lies.
        Preferences.Open(UserFolder.MoveOldSaves(folder, "told"));
        return Preferences.GetInt("coins");
    }

    /// <summary>
    /// An XDG_DATA_HOME that is unset, empty or relative gives the default folder below HOME;
    /// "~/saves" counts as relative, as no shell has expanded it. {0} stands for the root, which an
    /// attribute can't contain because it is known only at run time.
    /// </summary>
    [Theory(Skip = OnlyLinux, SkipUnless = nameof(TestPlatform.IsLinux), SkipType = typeof(TestPlatform))]
    [InlineData(null, "home/.local/share")]
    [InlineData("", "home/.local/share")]
    [InlineData("saves", "home/.local/share")]
    [InlineData("~/saves", "home/.local/share")]
    [InlineData("{0}/saves", "saves")]
    public void The_save_of_a_new_player_is_stored_in_a_permanent_folder(string? dataHome, string expected)
    {
        Environment.SetEnvironmentVariable("XDG_DATA_HOME", dataHome?.Replace("{0}", _root));
        Assert.Equal(PathOf(expected), UserFolder.DataFolder);
    }

    /// <summary>
    /// Without XDG_DATA_HOME the old save lies in TMPDIR. With the relative value "saves" it lies
    /// in that folder below HOME, although new saves ignore such a value.
    /// </summary>
    [Theory(Skip = OnlyLinux, SkipUnless = nameof(TestPlatform.IsLinux), SkipType = typeof(TestPlatform))]
    [InlineData(null, "shared")]
    [InlineData("saves", "home/saves")]
    public void A_save_in_a_temporary_folder_is_moved_to_the_data_folder_once(string? dataHome, string old)
    {
        Environment.SetEnvironmentVariable("XDG_DATA_HOME", dataHome);
        var (before, folder) = (Path.Combine(PathOf(old), "Fernhallow"), PathOf("home/.local/share/Fernhallow"));
        WriteSave(before, 7);
        Directory.CreateDirectory(Path.Combine(before, "accounts"));
        File.WriteAllText(Path.Combine(before, "accounts", "player.json"), "{}");
        // The lock of the new folder is held during the move, as by a game that has started there,
        // and must not prevent it.
        using (ProcessLock.Claim(folder)) Assert.Equal(7, ReadCoins(folder));
        Assert.Equal("{}", File.ReadAllText(Path.Combine(folder, "accounts", "player.json")));
        Assert.False(Directory.Exists(before));

        WriteSave(before, 8); // a later save in the old folder stays there, and causes one warning
        Assert.Contains(before, WarningOf(() => Assert.Equal(7, ReadCoins(folder))), StringComparison.Ordinal);
        // The second start finds the same leftover save but stays silent.
        Assert.Equal("", WarningOf(() => Assert.Equal(7, ReadCoins(folder))));
    }

    [Fact(Skip = OnlyLinux, SkipUnless = nameof(TestPlatform.IsLinux), SkipType = typeof(TestPlatform))]
    public void A_save_of_the_first_versions_is_moved_to_the_data_folder()
    {
        var (old, folder) = (PathOf("shared/Fernhallow"), PathOf("home/.local/share/Fernhallow"));
        Directory.CreateDirectory(old);
        // Such a save is this single file, so it has to be recognised and moved without any newer
        // saved states beside it.
        File.WriteAllText(Path.Combine(old, OldPreferences.FileName), "village");
        Assert.Equal(folder, UserFolder.MoveOldSaves(folder, "told"));
        Assert.Equal("village", File.ReadAllText(Path.Combine(folder, OldPreferences.FileName)));
    }

    [Fact(Skip = OnlyLinux, SkipUnless = nameof(TestPlatform.IsLinux), SkipType = typeof(TestPlatform))]
    public void If_a_save_cannot_be_moved_the_next_start_moves_its_latest_state()
    {
        var (old, folder) = (PathOf("shared/Fernhallow"), PathOf("home/.local/share/Fernhallow"));
        WriteSave(old, 7);
        var obstacle = SavedStates.FolderIn(Directory.CreateDirectory(folder).FullName);
        // A file lies where the folder of the saved states belongs, so the move has to fail until
        // the file is deleted.
        File.WriteAllText(obstacle, "");
        Assert.Contains(StartupMessages.Current.SaveInTemporaryFolder.Replace("{0}", old, StringComparison.Ordinal),
            WarningOf(() => Assert.Equal(7, ReadCoins(folder))),
            StringComparison.Ordinal);
        // After the failed move the game runs on with the old folder, so these 8 coins are written
        // there.
        Preferences.Set("coins", 8);
        Preferences.Close();

        File.Delete(obstacle);
        // The second attempt must bring 8 coins, not the 7 from the time of the first failure.
        Assert.Equal(8, ReadCoins(folder));
        Assert.False(Directory.Exists(old));
        WriteSave(folder, 9);
        WriteSave(old, 7);
        // Once moved, the save in the data folder takes precedence: the 7 coins written to the old
        // folder later don't replace the 9.
        Assert.Equal(9, ReadCoins(folder));
    }

    [Fact(Skip = OnlyLinux, SkipUnless = nameof(TestPlatform.IsLinux), SkipType = typeof(TestPlatform))]
    public void A_newer_save_in_the_data_folder_is_kept_after_a_failed_move()
    {
        var (old, folder) = (PathOf("shared/Fernhallow"), PathOf("home/.local/share/Fernhallow"));
        WriteSave(old, 7);
        var obstacle = SavedStates.FolderIn(Directory.CreateDirectory(folder).FullName);
        File.WriteAllText(obstacle, "");
        WarningOf(() => ReadCoins(folder));
        File.Delete(obstacle);
        // The clock moves on by a day so that the save in the data folder is clearly the newer
        // one.
        _game.Clock.Advance(TimeSpan.FromDays(1));
        WriteSave(folder, 8); // writes a save as a game that was started with --data would
        Assert.Equal(8, ReadCoins(folder));
        // The old save was neither moved nor merged, so the player must be told that there is
        // another one.
        Assert.NotNull(Preferences.TakeOtherSavesWarning());
    }

    [Fact(Skip = OnlyLinux, SkipUnless = nameof(TestPlatform.IsLinux), SkipType = typeof(TestPlatform))]
    public void A_save_that_an_older_version_still_uses_is_moved_after_that_version_has_ended()
    {
        var (old, folder) = (PathOf("shared/Fernhallow"), PathOf("home/.local/share/Fernhallow"));
        WriteSave(old, 7);
        using (ProcessLock.Claim(old))
        {
            // The lock on the old folder shows that a game is still using it. The move is put off
            // and the old folder returned, so the 8 coins saved meanwhile aren't lost.
            Assert.Equal(old, UserFolder.MoveOldSaves(folder, "told"));
            WriteSave(old, 8);
        }
        Assert.Equal(8, ReadCoins(folder));
        Assert.False(Directory.Exists(old));
    }

    [Theory(Skip = OnlyLinux, SkipUnless = nameof(TestPlatform.IsLinux), SkipType = typeof(TestPlatform))]
    [InlineData("somebody else's")]
    [InlineData("a link to a folder")]
    [InlineData("a link in it")]
    [InlineData("open to everybody")]
    [UnsupportedOSPlatform("windows")]
    public void A_save_that_another_user_may_have_created_or_changed_is_not_moved(string origin)
    {
        var (old, folder) = (PathOf("shared/Fernhallow"), PathOf("home/.local/share/Fernhallow"));
        WriteSave(origin == "a link to a folder" ? PathOf("elsewhere") : old, 7);
        // Changing the id that counts as the current user makes the existing files look foreign,
        // without a second account on the computer.
        if (origin == "somebody else's") FileOwnership.UserId++;
        if (origin == "a link to a folder") Directory.CreateSymbolicLink(old, PathOf("elsewhere"));
        // The target of this link is never created; the link alone is enough to stop the move.
        if (origin == "a link in it") File.CreateSymbolicLink(Path.Combine(old, "services.json"), PathOf("secret"));
        if (origin == "open to everybody") File.SetUnixFileMode(old, File.GetUnixFileMode(old) | UnixFileMode.OtherWrite);
        var isOwn = origin is "a link in it" or "open to everybody";
        // Each case starts with 0 coins in the new folder. The error output names the old folder
        // only if it is the user's own, while the log checked below warns in all four cases.
        Assert.Equal(isOwn, WarningOf(() => Assert.Equal(0, ReadCoins(folder))).Contains(old, StringComparison.Ordinal));
        Assert.Contains(_game.Lines, l => l.Level == LogLevel.Warning && l.Text.Contains(old, StringComparison.Ordinal));
        // The refused save must still be in its place.
        Assert.Single(SavedFiles.In(old));
    }
}
