namespace Fernhallow.DevTools;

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

    /// <summary>What the testers' service answers.</summary>
    public sealed record CheatResponse(int success, JsonMessage? bundle);

    /// <param name="json">What shall be done, as a text of its own.</param>
    public sealed record JsonMessage(string json);
}
