namespace Fernhallow.Engine;

/// <summary>What the engine has to tell the player before the game can speak, or because it can't any more. The game has better words for
/// it, and the player's language.</summary>
public record StartupMessages
{
    public static StartupMessages Current { get; set; } = new();

    /// <summary>The program's name stands for {0}.</summary>
    public string AlreadyRunning { get; init; } = "{0} is running already.";

    /// <inheritdoc cref="AlreadyRunning"/>
    public string OtherNotResponding { get; init; } = "{0} is open already, but it doesn't answer.";

    /// <inheritdoc cref="AlreadyRunning"/>
    public string OtherShowsMessage { get; init; } = "{0} is open already, and waits until somebody has read a message.";

    public string NoWindow { get; init; } = "No window can open here.";

    /// <summary>As on a server, or for somebody who has come over the network.</summary>
    public string NoDisplay { get; init; } = "There is no display here.";

    /// <summary>The package to install stands for {0}.</summary>
    public string MissingLibrary { get; init; } = "This system lacks {0}.";

    /// <summary>The file with the errors stands for {0}, or where there is none the error.</summary>
    public string UnexpectedError { get; init; } = "Something went wrong: {0}";

    /// <summary>The file that is missing or broken stands for {0}.</summary>
    public string GameDamaged { get; init; } = "This copy of the game is damaged: {0}";

    /// <summary>The file that is not for this player stands for {0}.</summary>
    public string FileAccessDenied { get; init; } = "A part of the game may not be read: {0}";

    /// <summary>The file for which the start waits stands for {0}.</summary>
    public string GameFileLocked { get; init; } = "Another program is using a part of the game: {0}";

    public string SaveLocked { get; init; } = "Another program is using the saved game.";

    public string SaveUnreadable { get; init; } = "The disk doesn't give the saved game yet.";

    /// <summary>The folder of the save stands for {0}.</summary>
    public string SaveAccessDenied { get; init; } = "The saved game may not be opened: {0}";

    /// <summary>The disk doesn't give anything of the save in the folder that stands for {0}.</summary>
    public string DiskNotResponding { get; init; } = "The disk doesn't give the saved game: {0}";

    /// <summary>Nothing is saved yet, and never will be in the folder that stands for {0}.</summary>
    public string SaveFolderNotWritable { get; init; } = "Nothing may be saved in this folder: {0}";

    /// <inheritdoc cref="SaveFolderNotWritable"/>
    public string PathTooLong { get; init; } = "Nothing can be saved in so many folders: {0}";

    /// <summary>The save in the folder that stands for {0} found no room where it would last.</summary>
    public string SaveInTemporaryFolder { get; init; } = "The saved game can't move to where it would last: {0}";

    /// <summary>A save in the folder that stands for {0} is not the one that opens.</summary>
    public string OtherSaveIgnored { get; init; } = "There is another saved game, which stays closed: {0}";
}
