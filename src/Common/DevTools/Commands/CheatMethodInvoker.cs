namespace Fernhallow;

/// <summary>Lists commands and calls them.</summary>
public static class CheatMethodInvoker
{
    /// <summary>Those whose arguments can be typed.</summary>
    public static IReadOnlyList<CheatMethodInfo> GetAllCheatMethods() =>
    [
        .. from type in CheatSystemUtility.GetAllCheatClasses()
           let ofClass = CheatSystemUtility.GetAttributteFromClass(type)
           where ofClass != null
           from method in CheatSystemUtility.GetAllCheatMethods(type)
           where method.GetParameters().All(static p => CheatArgument.IsKnown(p.ParameterType))
           let ofMethod = CheatSystemUtility.GetAttributteFromMethod(method)
           select new CheatMethodInfo(type, ofClass, method, ofMethod, ofMethod.IsInternal),
    ];

    public static CheatMethodInvokeInfo GetInvokeInfo(CheatMethodInfo methodInfo, params IEnumerable<object> parameterObjects) =>
        new(methodInfo.ClassGUID, methodInfo.MethodGUID, parameterObjects);

    /// <summary>An unknown command does nothing.</summary>
    public static void Invoke(CheatMethodInvokeInfo methodInvokeInfo)
    {
        if (methodInvokeInfo.GetClassType() is { } type
            && CheatSystemUtility.GetMethodInfoByGuid(type, methodInvokeInfo.MethodGUID) is { } method)
            method.Invoke(null, methodInvokeInfo.GetArgumentObjects());
    }
}
