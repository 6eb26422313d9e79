/*
 * Carries out the words of the command by passing them on to the recorder, the player and the
 * holder of the last macro. The result is null, except for the path after a save and the usage
 * text for words that fit no case.
 */
namespace Fernhallow;

/// <summary>The console command "macro". With it, a game without a window can play macros that were recorded in a window.</summary>
internal static class MacroFiles
{
    internal static string? Run(IReadOnlyList<string> words)
    {
        // Joins the rest again, so that a path may contain spaces: "save", "my", "run.txt" gives
        // "my run.txt".
        var file = string.Join(' ', words.Skip(1));
        switch (words.FirstOrDefault())
        {
            case "record":
                WriteReplayInputs.Instance?.StartRecording();
                return null;
            case "stop":
                // A replay takes precedence: the recorder is told to stop only if nothing is being
                // played.
                if (ReadReplayInputs.Instance is { IsReading: true } player) player.StopReadingFile();
                else WriteReplayInputs.Instance?.StopRecording();
                return null;
            case "play" when file.Length == 0:
                ReadReplayInputs.Instance?.ReadCurrentMacro();
                return null;
            case "play":
                ReadReplayInputs.Instance?.StartReadingFile(File.ReadAllText(file));
                return null;
            case "save" when file.Length > 0:
                File.WriteAllText(file, SaveReplayInputs.Instance?.GetCurrentMacro());
                return file;
            default:
                return "macro record, stop, play [FILE] or save FILE";
        }
    }
}
