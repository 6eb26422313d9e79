namespace Fernhallow;

/// <summary>Whether the services can work on this machine.</summary>
public enum DependencyStatus
{
    Available,

    /// <summary>Nothing can be written into the player's folder, and there they keep who is signed in.</summary>
    UnavailablePermission,
    UnavailableOther,
}
