namespace Fernhallow;

/// <summary>Lists the commands for testers and runs them.</summary>
public static class CheatMethodInvoker
{
    /// <summary>Returns all commands whose arguments can be entered as text.</summary>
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

    /// <summary>Runs a command. Does nothing if the command is unknown.</summary>
    public static void Invoke(CheatMethodInvokeInfo methodInvokeInfo)
    {
        if (methodInvokeInfo.GetClassType() is { } type
            && CheatSystemUtility.GetMethodInfoByGuid(type, methodInvokeInfo.MethodGUID) is { } method)
            method.Invoke(null, methodInvokeInfo.GetArgumentObjects());
    }
}
