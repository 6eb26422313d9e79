/*
 * Carries a call as ids and text, so that it can be part of a code's content;
 * CheatMethodInvoker.Invoke resolves the ids and converts the arguments back just before the call.
 */
namespace Fernhallow;

/// <summary>A call of a command. The command's id and all arguments are stored as text.</summary>
public sealed class CheatMethodInvokeInfo
{
    [Saved] private string classGUID = "";
    [Saved] private string methodGUID = "";
    [Saved] private ParameterInfo[] parameters = [];

    public CheatMethodInvokeInfo()
    {
    }

    public CheatMethodInvokeInfo(string classGUID, string methodGUID, params IEnumerable<object> arguments)
    {
        (this.classGUID, this.methodGUID) = (classGUID, methodGUID);
        // No argument may be null, because its type name is taken from the object itself.
        parameters = [.. arguments.Select(static a => new ParameterInfo { type = a.GetType().FullName!, value = CheatArgument.Write(a) })];
    }

    public string ClassGUID => classGUID;
    public string MethodGUID => methodGUID;
    public IReadOnlyList<ParameterInfo> Parameters => parameters;

    public Type? GetClassType() => CheatSystemUtility.GetClassByGuid(classGUID);

    /// <summary>
    /// Keeps number and order of the arguments: one that can't be converted becomes null in its
    /// place.
    /// </summary>
    public object?[] GetArgumentObjects() => [.. parameters.Select(static p => p.GetValue())];

    public sealed class ParameterInfo
    {
        public string type = "";
        public string value = "";

        public object? GetValue() => CheatArgument.Read(type, value);
    }
}
