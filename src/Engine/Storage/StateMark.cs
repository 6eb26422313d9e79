using System.Globalization;
using System.Security.Cryptography;
using Microsoft.Data.Sqlite;

namespace Fernhallow.Engine;

/// <summary>
/// Tells which of two states of the preferences is later, whatever any clock says: each writing counts on. A line of states begins with a
/// new file and with one from a version that didn't count; a folder from another machine brings its own.
/// </summary>
/// <param name="Line">None (0) where nobody has counted.</param>
/// <param name="Count">1 also in files of versions that didn't count, whatever line they belonged to before.</param>
internal readonly record struct StateMark(int Line, int Count)
{
    /// <summary>More than anybody writes between two copies.</summary>
    private const int Unseen = 1 << 20;

    internal bool IsCounted => Line != 0 && Count is > 1 and < int.MaxValue - Unseen;

    internal StateMark Next => IsCounted ? this with { Count = Count + 1 } : new StateMark(0, 1);

    /// <summary>Later than all that may have been written since.</summary>
    internal StateMark AfterUnseen => IsCounted ? this with { Count = Count + Unseen } : default;

    internal static StateMark Of(SqliteConnection connection) =>
        new(Read(connection, "PRAGMA application_id"), Read(connection, "PRAGMA user_version"));

    internal static StateMark NewLine() => new(RandomNumberGenerator.GetInt32(1, int.MaxValue), 2);

    /// <summary>Null where one of the two was never counted. What comes from another line is no later state of this one.</summary>
    internal bool? IsLaterThan(StateMark other) =>
        IsCounted && other.IsCounted ? Line == other.Line && Count > other.Count : null;

    internal string ToSql() => string.Create(
        CultureInfo.InvariantCulture, $"PRAGMA application_id = {Line}; PRAGMA user_version = {Count}");

    private static int Read(SqliteConnection connection, string question) => (int)(long)FoundPreferences.Ask(connection, question)!;
}
