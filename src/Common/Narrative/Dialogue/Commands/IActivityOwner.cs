namespace Fernhallow;

/// <summary>The tap on the village that began a dialogue.</summary>
public interface IActivityOwner
{
    /// <summary>How films of this activity are called.</summary>
    string PlacementName { get; }
}
