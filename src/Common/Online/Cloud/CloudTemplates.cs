namespace Fernhallow;

/// <summary>
/// Builds the <see cref="CloudManager"/> and the two parts that it uploads. The parts are created first, so that they can register with the
/// manager. If the player is a child, the manager then deactivates itself. A part that was created later would not find this manager, and
/// would create a second one.
/// </summary>
internal static class CloudTemplates
{
    /// <param name="looks">IDs of the saved variables for the player's figure and clothes.</param>
    internal static SceneObject Compose(params string[] looks)
    {
        var village = new CloudData();
        var avatar = new CloudAvatarData { avatarDatas = [.. looks.Select(static id => new CloudAvatarItemData { itemGUID = id })] };
        var manager = new CloudManager { CloudData = village, CloudAvatarData = avatar };
        return new SceneObject("Cloud")
        {
            Children =
            {
                new SceneObject(nameof(CloudData)) { Components = { village } },
                new SceneObject(nameof(CloudAvatarData)) { Components = { avatar } },
                new SceneObject(nameof(CloudManager)) { Components = { manager } },
            },
        };
    }
}
