using System.Text.Json;

namespace Fernhallow;

/// <summary>The base of whatever testers can call by name.</summary>
public abstract class CheatDefinition
{
    /// <summary>What a code does: changes to saved variables, then commands.</summary>
#pragma warning disable CS8981 // it is called like this wherever codes are written
    public sealed class cheat
#pragma warning restore CS8981
    {
        public SaveManager.OperationOnVariable[] Variables = [];
        public CheatMethodInvokeInfo[] Methods = [];
    }

    /// <summary>What the testers' service answers to a code.</summary>
    public sealed record CheatResponse(int success, int code, string? message, int insertId, jsonMSG? bundle)
        : Response(success, code, message, insertId);

    /// <param name="json">What shall be done, as a text of its own.</param>
    public sealed record jsonMSG(string json);

    public static class CheatResponseParser
    {
        /// <exception cref="JsonException">The text is no such answer.</exception>
        public static CheatResponse? ParseData(string text) => JsonSerializer.Deserialize<CheatResponse>(text);
    }
}
