/*
 * Writes a message to the log, after Fill has processed it, and continues; LogType selects the
 * level, and a value other than Error or Warning is logged as information.
 */
namespace Fernhallow;

public enum DebugLogType
{
    Info,
    Warning,
    Error,
}

public sealed class ZeltDebugLog : Command
{
    public string LogMessage { get; set; } = "";
    public DebugLogType LogType { get; set; }

    public override string Summary => $"{(LogType == DebugLogType.Info ? "Log" : LogType.ToString())} : \"{Fill(LogMessage)}\"";

    public override void OnEnter()
    {
        var text = Fill(LogMessage);
        if (LogType == DebugLogType.Error) Log.Error(text);
        else if (LogType == DebugLogType.Warning) Log.Warning(text);
        else Log.Info(text);
        Continue();
    }
}
