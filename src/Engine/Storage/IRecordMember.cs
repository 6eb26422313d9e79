using System.Text.Json;

namespace Fernhallow.Engine;

/// <summary>One of a fixed set of objects: a record tells which one it is, and reading it gives that object instead of a new one.</summary>
public interface IRecordMember
{
    /// <param name="declared">The type of the field that holds it.</param>
    /// <returns>Null when the record names none of them.</returns>
    static abstract object? FromRecord(Type declared, JsonElement record);
}
