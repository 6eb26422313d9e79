namespace Fernhallow.Narrative;

/// <summary>What is seen of a moment: its props and small guests. The neighbour who speaks of it goes about its day elsewhere.</summary>
internal static class MomentLooks
{
    /// <summary>What nobody has drawn yet doesn't appear.</summary>
    internal static bool Exists(NActivityData activity) => MomentPicture.Exists(activity.dataName);

    internal static SceneObject Compose(NActivityData activity) =>
        new("Look") { Components = { new MomentPicture { Moment = activity.dataName } } };
}
