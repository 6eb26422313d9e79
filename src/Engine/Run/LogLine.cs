/*
 * Carries a logged message to the subscribers of Log.Written.
 */
namespace Fernhallow.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// <summary>
/// Text lacks the level prefix that Log.Output shows.
/// </summary>
public readonly record struct LogLine(LogLevel Level, string Text);
