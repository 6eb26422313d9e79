namespace Fernhallow.Online;

/// <summary>The cloud's manager with the two blocks that it sends. They come first: it falls asleep for a minor, and whoever looks for it
/// then would make another one.</summary>
internal static class CloudParts
{
    internal static SceneObject Compose()
    {
        var (village, avatar) = (new CloudData(), new CloudAvatarData());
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
