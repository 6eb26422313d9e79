/*
 * Remembers in the save whether the player's first profile is finished, and tells listeners when
 * it is.
 */
namespace Fernhallow.Wardrobe;

/// <summary>The player's own figure.</summary>
[Seam("the avatar's record and its first profile")]
public sealed class AvatarManager : GameManagerBase<AvatarManager>
{
    /// <summary>
    /// The event is static, so its listeners would otherwise outlive a restart.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(() => OnFinishFirstPlayerProfile = null);

    public static event Action? OnFinishFirstPlayerProfile;

    public bool HasFinishedFirstPlayerProfile => SaveManager.GetPersistentVariable("Tutorial", "hasFinishedFirstProfile", false);

    public void FinishFirstProfile()
    {
        // Stored before the event, so listeners that ask HasFinishedFirstPlayerProfile get true.
        SaveManager.SetPersistentVariable("Tutorial", "hasFinishedFirstProfile", true);
        OnFinishFirstPlayerProfile.Raise();
    }
}
