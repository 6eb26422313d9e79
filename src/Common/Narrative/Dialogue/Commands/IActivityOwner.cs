namespace Fernhallow;

/// <summary>A component that starts a dialogue when the player taps it.</summary>
public interface IActivityOwner
{
    /// <summary>Name under which the ads in the component's dialogues are counted.</summary>
    string PlacementName { get; }
}
