namespace Fernhallow;

/// <summary>The cloud's manager with the two blocks that it sends. They come first: it falls asleep for a minor, and whoever looks for it
/// then would make another one.</summary>
internal static class CloudTemplates
{
    /// <param name="looks">The saved variables that tell how the player looks and what there is to wear.</param>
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
