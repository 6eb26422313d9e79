/*
 * Maps each registered NSceneType to the info that its data class reports about itself. Initialize
 * creates an NBasicSceneData only to read that info. Until it has run, and for unregistered kinds,
 * both lookups throw a KeyNotFoundException.
 */
namespace Fernhallow;

/// <summary>Finds the data class for each kind of story scene.</summary>
public static class NSceneUtility
{
    private static readonly Dictionary<NSceneType, NRequiredSceneInfo> _kinds = [];
    private static readonly ResetAtRestart _reset = new(_kinds.Clear);

    /// <inheritdoc cref="NActivityUtility.Initialize"/>
    public static void Initialize()
    {
        var info = new NBasicSceneData { id = 0 }.RequiredSubclassInfo;
        _kinds[info.SceneType] = info;
    }

    public static NRequiredSceneInfo GetRequiredSceneInfoByType(NSceneType type) => _kinds[type];

    public static List<Type> GetSystemTypesFromSceneTypes(IEnumerable<NSceneType> types) =>
        [.. types.Select(static t => GetRequiredSceneInfoByType(t).SystemType)];
}
