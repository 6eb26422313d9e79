/*
 * Offers the recorder and the player as cheat methods, each of which forwards to the component in
 * the scene and does nothing if there is none. DownloadAndExecuteMacro is also used by the
 * Download button of RecordInputsView and ends in ExecuteMacro.
 */
namespace Fernhallow;

/// <summary>Commands that record and play macros.</summary>
[CheatClass("EF1E027B-DC41-47D2-9BFA-88DC03D79D99", "Contains the cheats for any Ruzidudaredov based game / CRUD Replay System")]
public sealed class ReplaySystemCheats : CheatDefinition
{
    [CheatMethod("6DFD97FE-C2CF-4DFB-9D6D-D72707B4BE42", "ExecuteMacro: Execute macro from Text File", isInternal: true)]
    public static void ExecuteMacro(string macro) => ReadReplayInputs.Instance?.StartReadingFile(macro);

    /// <summary>
    /// Returns before the macro is there; playing begins in the callback.
    /// </summary>
    [CheatMethod("CBD7ADBA-6FBA-435E-ABA7-11B40752F233", "DownloadAndExecuteMacro: Execute macro from Text File", isInternal: true)]
    public static void DownloadAndExecuteMacro(int idMacro) => Zelt.CheatsManager?.DownloadMacro(idMacro, static macro =>
    {
        Toast.Show($"The Macro {macro.idMacro} is Playing...", isLong: true);
        // Null is replaced because ReadFile calls a method on the text, outside the catch in
        // ReadNext.
        ExecuteMacro(macro.macro ?? "");
    });

    [CheatMethod("00D14622-AEF0-4316-97C3-564EC40B1314",
        "StartRecordingInputs: Start Record and Write inputs to Text File", isInternal: true)]
    public static void StartRecordingInputs() => WriteReplayInputs.Instance?.StartRecording();

    [CheatMethod("D11F0346-152B-4C7E-9C9F-AA34A68C7BB5",
        "StopRecordingAndUpload: Stop Recording inputs and Upload to server", isInternal: true)]
    public static void StopRecordingAndUpload() => WriteReplayInputs.Instance?.StopRecordingAndUpload();

    /// <summary>
    /// Calls the same StopRecording as the Stop button of the window.
    /// </summary>
    [CheatMethod("CEFBB076-D615-4917-B9EC-137FA313D6AA", "CancelRecording: Cancel Recording", isInternal: true)]
    public static void CancelRecording() => WriteReplayInputs.Instance?.StopRecording();
}
