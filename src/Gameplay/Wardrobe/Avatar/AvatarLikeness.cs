namespace Fernhallow;

/// <summary>
/// Gives a copy of the player's figure the saved looks and clothes. <see cref="AvatarController"/> then updates it after every change.
/// </summary>
public sealed class AvatarLikeness : Component
{
    protected override void OnCreated() => AvatarManager.Instance.Dress(Require<AvatarController>());
}
