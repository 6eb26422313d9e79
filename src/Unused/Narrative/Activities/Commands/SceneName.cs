namespace Fernhallow;

/// <summary>Tells authors to which scene a command leads, and who is called there.</summary>
internal static class SceneName
{
    internal static string Of(NSceneData? scene, IReadOnlyList<string> activities) => scene == null ? "<None>"
        : $"{activities switch { [] => "<None>", [var one] => one, _ => "<Multiple activities>" }} {scene.dataName} {scene.ownerRegion}";
}
