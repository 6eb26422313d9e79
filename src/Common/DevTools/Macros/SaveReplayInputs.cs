/*
 * Receives the macro text through WriteReplayInputs.OnWritingInputs while enabled, and hands it to
 * the window, the player and the "macro save" command.
 */
namespace Fernhallow;

/// <summary>Holds the last recorded macro.</summary>
public sealed class SaveReplayInputs : Component
{
    private string replayAsString = "";

    public static SaveReplayInputs? Instance => Scenes.The<SaveReplayInputs>();

    /// <summary>Time at which the recording began.</summary>
    public DateTime dateTimeNow { get; private set; }

    /// <summary>
    /// Gives "" when nothing was recorded, whereas GetCurrentMacro throws.
    /// </summary>
    public string GetReplayAsString => replayAsString;

    public bool IsReplayMacroEmpty => replayAsString.Length == 0;

    /// <exception cref="InvalidOperationException">Nothing was recorded.</exception>
    public string GetCurrentMacro() => IsReplayMacroEmpty ? throw new InvalidOperationException("Macro is Empty") : replayAsString;

    /// <summary>
    /// Text and start time change together, so that an upload doesn't pair a new macro with an old
    /// time.
    /// </summary>
    public void ClearReplayMacro() => (replayAsString, dateTimeNow) = ("", Time.Device.GetLocalNow().DateTime);

    /// <summary>
    /// Replaces the whole text, so the event must deliver complete macros, not single lines.
    /// </summary>
    public void WriteReplayMacroAsString(string macro) => replayAsString = macro;

    protected override void OnEnabled() => Listen(() => WriteReplayInputs.OnWritingInputs += WriteReplayMacroAsString,
        () => WriteReplayInputs.OnWritingInputs -= WriteReplayMacroAsString);
}
