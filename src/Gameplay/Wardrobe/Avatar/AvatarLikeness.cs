namespace Fernhallow;

/// <summary>Makes a second figure of the player look like the one in the village, from its first frame on and after every change.</summary>
public sealed class AvatarLikeness : Component
{
    protected override void OnCreated() => AvatarManager.Instance.Dress(Require<AvatarController>());
}
