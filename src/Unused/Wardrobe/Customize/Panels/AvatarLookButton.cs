namespace Fernhallow;

/// <summary>Button that gives the player's avatar a look.</summary>
public sealed class AvatarLookButton : Component
{
    public required AvatarLookData avatarLookData { get; init; }

    public void OnClick() => PlayerProfileManager.Instance.ChangeAvatarLook(avatarLookData);

    protected override void OnStarted() => Require<Button>().Clicked += OnClick;
}
