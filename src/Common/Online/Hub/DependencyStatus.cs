namespace Fernhallow;

/// <summary>Whether the online services can work on this computer.</summary>
public enum DependencyStatus
{
    Available,

    /// <summary>The player's folder can't be written to. The services need it, for example to save who is signed in.</summary>
    UnavailablePermission,
    UnavailableOther,
}
