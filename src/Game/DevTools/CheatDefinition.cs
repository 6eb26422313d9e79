namespace Fernhallow.DevTools;

/// <summary>The base of whatever testers can call by name.</summary>
public abstract class CheatDefinition
{
    /// <summary>What the testers' service answers.</summary>
    public sealed record CheatResponse(int success, JsonMessage? bundle);

    /// <param name="json">What shall be done, as a text of its own.</param>
    public sealed record JsonMessage(string json);
}
