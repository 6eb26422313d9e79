namespace Fernhallow.Engine;

/// <summary>
/// Messages of the engine for times at which the game itself can't show any. The game replaces them with better texts in the player's
/// language.
/// </summary>
public record StartupMessages
{
    public static StartupMessages Current { get; set; } = new();

    /// <summary><c>{0}</c> is replaced with the name of the program.</summary>
    public string AlreadyRunning { get; init; } = "{0} is running already.";

    /// <inheritdoc cref="AlreadyRunning"/>
    public string OtherNotResponding { get; init; } = "{0} is open already, but it doesn't answer.";

    /// <inheritdoc cref="AlreadyRunning"/>
    public string OtherShowsMessage { get; init; } = "{0} is open already, and waits until somebody has read a message.";

    public string NoWindow { get; init; } = "No window can open here.";

    /// <summary>Shown on a server, or in a remote session.</summary>
    public string NoDisplay { get; init; } = "There is no display here.";

    /// <summary><c>{0}</c> is replaced with the name of the package that the player has to install.</summary>
    public string MissingLibrary { get; init; } = "This system lacks {0}.";

    /// <summary><c>{0}</c> is replaced with the path of the error file, or with the error itself if there is no such file.</summary>
    public string UnexpectedError { get; init; } = "Something went wrong: {0}";

    /// <summary><c>{0}</c> is replaced with the path of the missing or damaged file.</summary>
    public string GameDamaged { get; init; } = "This copy of the game is damaged: {0}";

    /// <summary><c>{0}</c> is replaced with the path of the file that the player may not read.</summary>
    public string FileAccessDenied { get; init; } = "A part of the game may not be read: {0}";

    /// <summary><c>{0}</c> is replaced with the path of the locked file.</summary>
    public string GameFileLocked { get; init; } = "Another program is using a part of the game: {0}";

    public string SaveLocked { get; init; } = "Another program is using the saved game.";

    public string SaveUnreadable { get; init; } = "The disk doesn't give the saved game yet.";

    /// <summary><c>{0}</c> is replaced with the folder of the save.</summary>
    public string SaveAccessDenied { get; init; } = "The saved game may not be opened: {0}";

    /// <summary>Shown if no file of the save can be read. <c>{0}</c> is replaced with its folder.</summary>
    public string DiskNotResponding { get; init; } = "The disk doesn't give the saved game: {0}";

    /// <summary>Shown if saving will never be possible. <c>{0}</c> is replaced with the folder.</summary>
    public string SaveFolderNotWritable { get; init; } = "Nothing may be saved in this folder: {0}";

    /// <inheritdoc cref="SaveFolderNotWritable"/>
    public string PathTooLong { get; init; } = "Nothing can be saved in so many folders: {0}";

    /// <summary>Shown if a save lies in a temporary folder and can't be moved. <c>{0}</c> is replaced with this folder.</summary>
    public string SaveInTemporaryFolder { get; init; } = "The saved game can't move to where it would last: {0}";

    /// <summary>Shown if there is a second save that is not opened. <c>{0}</c> is replaced with its folder.</summary>
    public string OtherSaveIgnored { get; init; } = "There is another saved game, which stays closed: {0}";
}
