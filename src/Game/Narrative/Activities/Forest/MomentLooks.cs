namespace Fernhallow.Narrative;

/// <summary>What is seen of a moment.</summary>
internal static class MomentLooks
{
    /// <summary>What nobody has drawn yet doesn't appear.</summary>
    internal static bool Exists(NActivityData activity) => Speaker(activity) != null;

    internal static SceneObject Compose(NActivityData activity) => Speaker(activity)!.Invoke();

    private static Func<SceneObject>? Speaker(NActivityData activity) => (activity as NCharacterActivityData)?.characters.FirstOrDefault()?.Figure;
}
