using System.Text.Json;

namespace Fernhallow;

/// <summary>Base of all classes that contain commands for testers.</summary>
public abstract class CheatDefinition
{
    /// <summary>Content of a testers' code: changes to saved variables, then commands.</summary>
#pragma warning disable CS8981 // the class name can't change, because the content of all codes contains it
    public sealed class cheat
#pragma warning restore CS8981
    {
        public SaveManager.OperationOnVariable[] Variables = [];
        public CheatMethodInvokeInfo[] Methods = [];
    }

    /// <summary>Answer of the testers' service to a code.</summary>
    public sealed record CheatResponse(int success, int code, string? message, int insertId, jsonMSG? bundle)
        : Response(success, code, message, insertId);

    /// <param name="json">The <see cref="cheat"/> as JSON.</param>
    public sealed record jsonMSG(string json);

    public static class CheatResponseParser
    {
        /// <exception cref="JsonException">The text is no valid answer of the service.</exception>
        public static CheatResponse? ParseData(string text) => JsonSerializer.Deserialize<CheatResponse>(text);
    }
}
