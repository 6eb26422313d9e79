namespace Fernhallow;

/// <summary>
/// Finds the data class for each kind of activity, and the other way round. Code that creates activities by their kind needs this.
/// </summary>
public static class NActivityUtility
{
    private static readonly Dictionary<NActivityType, NRequiredActivityInfo> _kinds = [];
    private static readonly ResetAtRestart _reset = new(_kinds.Clear);

    /// <summary>Registers all kinds. Has to be called before the other methods.</summary>
    public static void Initialize()
    {
        NActivityData[] all = [new NBasicActivityData { id = 0 }, new NCharacterActivityData { id = 0 }, new NActorActivityData { id = 0 },
            new NBackgroundActivityData { id = 0 }];
        foreach (var info in all.Select(static a => a.RequiredSubclassInfo)) _kinds[info.ActivityType] = info;
    }

    public static NRequiredActivityInfo GetRequiredActivityInfoByType(NActivityType type) => _kinds[type];

    public static NActivityType? GetActivityTypeFromSystemType(Type systemType) =>
        _kinds.Values.FirstOrDefault(i => i.SystemType == systemType)?.ActivityType;

    public static List<Type> GetSystemTypesFromActivityTypes(IEnumerable<NActivityType> types) =>
        [.. types.Select(static t => GetRequiredActivityInfoByType(t).SystemType)];
}
