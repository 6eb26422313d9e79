namespace Fernhallow;

/// <summary>Puts one look on the player's profile.</summary>
public sealed class AvatarLookButton : Component
{
    public required AvatarLookData avatarLookData { get; init; }

    public void OnClick() => PlayerProfileManager.Instance.ChangeAvatarLook(avatarLookData);

    protected override void OnStarted() => Require<Button>().Clicked += OnClick;
}
