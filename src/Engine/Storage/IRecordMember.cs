using System.Text.Json;

namespace Fernhallow.Engine;

/// <summary>
/// Member of a fixed set of objects. Its record only names the member, and reading the record returns the existing object instead of a new
/// one.
/// </summary>
public interface IRecordMember
{
    /// <param name="declared">Type of the field that holds the object.</param>
    /// <returns>Null if the record names no member of the set.</returns>
    static abstract object? FromRecord(Type declared, JsonElement record);
}
