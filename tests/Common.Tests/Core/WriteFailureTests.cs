/*
 * Makes writing fail in several ways while a village is played, and checks what the player is told
 * and what is on the disk afterwards. The tests share a pattern: open Preferences on a temporary
 * folder, enter the village, disturb the folder or a file in it, and restart as if the game had
 * been killed, so that only written data counts. Enter() and Save() drive the game through these
 * steps, while Protect() and Remove() cause the failures and return the action that ends them.
 */
using System.Globalization;

namespace Fernhallow.Tests;

/// <summary>Saving the village fails for a while, for example because the disk is full, and works again later.</summary>
public sealed class WriteFailureTests : IDisposable
{
    private const string ReadOnly = "a folder that can only be read";

    private readonly HeadlessGame _game = new();
    private readonly string _folder = Directory.CreateTempSubdirectory("unsaved-").FullName;

    /// <summary>Causes of failed writes. Each function makes writing fail and returns an action that ends the failure.</summary>
    public static TheoryData<string, Func<HeadlessGame, string, Action>> WriteFailures => new()
    {
        { "a full disk", static (game, _) =>
            {
                game.HasFullDisk = true;
                return () => game.HasFullDisk = false;
            } },
        { ReadOnly, static (_, folder) => Protect(folder) },
        { "a folder that is gone, and can't be made again", static (_, folder) => Remove(folder) },
    };

    public void Dispose()
    {
        // Preferences lets go of the folder before it is deleted.
        Preferences.Close();
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Theory]
    [MemberData(nameof(WriteFailures), DisableDiscoveryEnumeration = true)]
    public void A_notice_is_shown_while_saving_fails_and_nothing_is_lost(string what, Func<HeadlessGame, string, Action> startFailure)
    {
        _game.Expect("could not be written");
        Preferences.Open(_folder);
        GameSetup.Register();
        NewGame.SkipTutorial();
        VillageGame.DisableGifts();
        Preferences.Set("PlayerAge", 30);
        Enter(killed: false);
        // Puts a first save on the disk before the failure starts. Protect() needs it, because it
        // looks for the folder of the first saved file.
        Preferences.Flush();
        Assert.False(Notice.Active, what);

        var endFailure = startFailure(_game, _folder);
        CurrencyManager.Data.AddCoins(777);
        Preferences.Set("Diary", new string('x', 200_000));
        // Read while writing fails. The same amount has to come back from the disk after the kill
        // at the end.
        var coins = CurrencyManager.Data.Coins;
        Save();
        Assert.True(Notice.Active, what);
        // Only a folder without write permission has a text of its own. On Windows, Protect()
        // falls back to Remove(), so the general text is expected there.
        Assert.Equal(Localization.Get(what == ReadOnly && !OperatingSystem.IsWindows() ? "Unsaved_Folder" : "Unsaved_Text"),
            Notice.GetBelow<Label>().Single().Text);
        Assert.Equal(Localization.Get("Quit_Unsaved"), ReadQuitQuestion());
        Assert.True(App.AskBeforeClosing!()); // the close button of the desktop window also asks this question
        _game.Run(0.5f);
        Assert.Equal(Localization.Get("Quit_Unsaved"), QuestionIn(Zelt.PopUp!));
        _game.Press(Key.Escape);
        _game.Run(0.5f);
        // The player can go on playing while the notice is shown.
        MenuController.Instance.ShowWindow(WindowIDs.BUILDING_STORE_WINDOW_ID, hideOtherWindows: true);
        _game.Run(0.6f);
        Assert.True(MenuController.Instance.IsWindowShowing(WindowIDs.BUILDING_STORE_WINDOW_ID));

        endFailure();
        // The test changes neither the coins nor the diary after the failed save, so this save has
        // to write what the failed one could not.
        Save();
        Assert.False(Notice.Active, what);
        Assert.Equal(Localization.Get("Quit_Text"), ReadQuitQuestion());

        // After a kill, the game only has what is on the disk.
        var copy = SavedFiles.Copy(_folder);
        // Opening the copy instead of the first folder proves that the data was in the files at
        // the time of copying, not merely in memory.
        Preferences.Open(copy);
        Enter(killed: true);
        Preferences.Close();
        Directory.Delete(copy, recursive: true);
        Assert.Equal(coins, CurrencyManager.Data.Coins);
        Assert.True(Scenes.Find<MainSceneController>()!.GetPlacedBuildingById(BuildingIds.GreatTree, out _));
    }

    [Fact]
    public void A_deleted_save_folder_is_created_again_without_an_error()
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Flush();
        // The file with the coins is gone as well, so the next flush has to write both values
        // again, not just the new gems. Opening the folder once more reads them from the disk.
        Directory.Delete(_folder, recursive: true);
        Preferences.Set("gems", 5);
        Preferences.Flush();
        Assert.False(Preferences.IsWriteFailing);
        Preferences.Open(_folder);
        Assert.Equal((100, 5), (Preferences.GetInt("coins"), Preferences.GetInt("gems")));
    }

    /// <summary>
    /// When the file is unreadable for 20 seconds, the house is still there and no message appears.
    /// With 600 seconds, an earlier save without the house is opened and a message says so.
    /// </summary>
    [Theory]
    [InlineData(20, false)]
    [InlineData(600, true)]
    public void No_building_is_lost_while_the_latest_save_file_is_unreadable(int seconds, bool opensEarlier)
    {
        _game.Allow("opens instead");
        Preferences.Open(App.PersistentFolder = _folder);
        GameSetup.Register();
        NewGame.SkipTutorial();
        VillageGame.DisableGifts();
        Preferences.Set("PlayerAge", 30);
        Enter(killed: false);
        Preferences.Open(_folder);
        Enter(killed: false);
        // These files date from before the house. They are kept as the earlier saves that can be
        // opened instead.
        var before = SavedFiles.In(_folder);
        SavedVillage.Write(1);
        Save();
        var latest = SavedFiles.In(_folder)[^1];
        // deletes all states with the house except the latest one
        foreach (var file in SavedFiles.In(_folder).Except(before).Except([latest])) File.Delete(file);
        // The test goes on in a copy, and the path of the latest file is moved there with it.
        var folder = App.PersistentFolder = SavedFiles.Copy(_folder);
        latest = Path.Combine(folder, Path.GetRelativePath(_folder, latest));

        // The file is unreadable only during this call. The second round of the loop opens the
        // folder when the file can be read again, and still expects the same village as the first
        // round, so the game must not jump back to the latest save by itself.
        using (new UnreadableFile(TimeSpan.FromSeconds(seconds), latest)) Preferences.Open(folder);
        // Standard error is redirected to catch the startup message, and set back after the loop.
        var (error, message) = (Console.Error, new StringWriter());
        Console.SetError(message);
        for (var start = 2; start <= 3; start++)
        {
            Enter(killed: true);
            Assert.Equal(!opensEarlier, HasHouse());
            Preferences.Open(folder);
        }
        Console.SetError(error);
        // The message breaks the path into two lines so that it fits on the screen.
        var place = $"{Path.GetDirectoryName(latest)}{Path.DirectorySeparatorChar}\n{Path.GetFileName(latest)}";
        Assert.Equal(opensEarlier ? string.Format(CultureInfo.InvariantCulture, GameStartupMessages.In("en").EarlierSaveOpened, place)
            : "", message.ToString().Trim());
        Preferences.Close();
        // the message tells the player to delete the other save files
        foreach (var file in SavedFiles.In(folder).Where(f => f != latest)) File.Delete(file);
        Preferences.Open(folder);
        Enter(killed: true);
        Assert.True(HasHouse());
        Preferences.Close();
        Directory.Delete(folder, recursive: true);
    }

    private static bool HasHouse() => Scenes.Find<MainSceneController>()!.GetPlacedBuildingById("lumberjack.building", out _);

    private static SceneObject Notice => Scenes.The<UnsavedNotice>()!.Plate;

    /// <summary>
    /// Makes the folder with the save files read-only and returns the action that undoes it. Where
    /// permissions have no effect, a link to a folder that refuses writes takes its place.
    /// </summary>
    private static Action Protect(string folder)
    {
        if (OperatingSystem.IsWindows()) return Remove(folder);
        var states = Path.GetDirectoryName(SavedFiles.In(folder)[0])!;
        if (TestPlatform.EnforcesPermissions)
        {
            // The old mode is remembered so that the undo action restores exactly that.
            var mode = File.GetUnixFileMode(states);
            File.SetUnixFileMode(states, UnixFileMode.UserRead | UnixFileMode.UserExecute);
            return () =>
            {
                if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(states, mode);
            };
        }
        var away = states + "-away";
        Directory.Move(states, away);
        Directory.CreateSymbolicLink(states, "/sys"); // even root can't write to this folder
        return () =>
        {
            // This deletes just the link, not its target. It has to go first, because the real
            // folder needs its name back.
            File.Delete(states);
            Directory.Move(away, states);
        };
    }

    /// <summary>
    /// A file with the folder's name keeps the folder from being created again. The returned action
    /// deletes only this file, so the game has to make the folder and write all its data anew.
    /// </summary>
    private static Action Remove(string folder)
    {
        Directory.Delete(folder, recursive: true);
        File.WriteAllText(folder, "in its place");
        return () => File.Delete(folder);
    }

    /// <summary>
    /// Restarts the game and returns when the village has finished loading. With killed set,
    /// unsaved changes are lost.
    /// </summary>
    private void Enter(bool killed)
    {
        _game.Restart(killed);
        _game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
        _game.Run(1);
    }

    /// <summary>Saves at once what the game would save by itself within seconds.</summary>
    private void Save()
    {
        // The village has to be turned into preferences first, because Flush() writes only what is
        // there. The short run gives the notice time to appear or vanish.
        SaveManager.SerializeIfDirty();
        Preferences.Flush();
        _game.Run(0.1f);
    }

    private static string QuestionIn(Component question) => question.Owner.Part<QuitMessage>().Owner.Label().Text;

    /// <summary>
    /// Opens the quit window, reads its question and goes back, so the caller's game continues
    /// without that window.
    /// </summary>
    private string ReadQuitQuestion()
    {
        var window = MenuController.Instance.ShowWindow(WindowIDs.QUIT_GAME_WINDOW_ID, hideOtherWindows: true)!;
        _game.Run(0.5f);
        var text = QuestionIn(window);
        MenuController.Instance.GoBack();
        _game.Run(0.5f);
        return text;
    }
}
