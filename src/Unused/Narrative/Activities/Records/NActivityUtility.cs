namespace Fernhallow;

/// <summary>Which records belong to which kind of activity, for whoever makes activities by their kind.</summary>
public static class NActivityUtility
{
    private static readonly Dictionary<NActivityType, NRequiredActivityInfo> _kinds = [];
    private static readonly ResetAtRestart _reset = new(_kinds.Clear);

    /// <summary>Until then no kind is known.</summary>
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
