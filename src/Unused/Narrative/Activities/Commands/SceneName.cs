namespace Fernhallow;

/// <summary>Describes for authors which scene and which activities a command shows.</summary>
internal static class SceneName
{
    internal static string Of(NSceneData? scene, IReadOnlyList<string> activities) => scene == null ? "<None>"
        : $"{activities switch { [] => "<None>", [var one] => one, _ => "<Multiple activities>" }} {scene.dataName} {scene.ownerRegion}";
}
