/*
 * Describes one command as plain text fields copied from its attributes and reflection data, so
 * that a list can show it without using reflection again. CheatMethodInvoker.GetAllCheatMethods
 * builds these objects from types it has already found, while the constructor with two ids looks
 * the class and method up first; both paths end in Initialize. CheatMethodInvoker.GetInvokeInfo
 * later takes ClassGUID and MethodGUID from here to build a call.
 */
using System.Reflection;

namespace Fernhallow;

/// <summary>Description of a command for the lists in the testers' menu.</summary>
public sealed class CheatMethodInfo
{
    [Saved] private string classGUID = "";
    [Saved] private string className = "";
    [Saved] private string classDescription = "";
    [Saved] private string methodGUID = "";
    [Saved] private string methodName = "";
    [Saved] private string methodDescription = "";
    [Saved] private bool isInternal;
    [Saved] private ParameterInfo[] parameters = [];

    /// <summary>
    /// Leaves all texts and the parameter list empty, so Initialize can fill the object afterwards.
    /// </summary>
    public CheatMethodInfo()
    {
    }

    public CheatMethodInfo(
        Type classType, CheatClassAttribute classAttribute, MethodInfo methodInfo, CheatMethodAttribute methodAttribute, bool isInternal) =>
        Initialize(classType, classAttribute, methodInfo, methodAttribute, isInternal);

    /// <exception cref="KeyNotFoundException">There is no such command.</exception>
    public CheatMethodInfo(string classGuid, string methodGuid, bool isInternal)
    {
        var type = CheatSystemUtility.GetClassByGuid(classGuid, out var ofClass)
            ?? throw new KeyNotFoundException("There's no Cheat Class with the GUID " + classGuid);
        var method = CheatSystemUtility.GetMethodInfoByGuid(type, methodGuid, out var ofMethod)
            ?? throw new KeyNotFoundException($"There's no Cheat Method in the class {type.Name} with the GUID {methodGuid}");
        // Both attributes are non-null here, because a lookup matches only when the attribute
        // exists and its GUID equals the given id.
        Initialize(type, ofClass!, method, ofMethod!, isInternal);
    }

    public string ClassGUID => classGUID;
    public string ClassName => className;
    public string ClassDescription => classDescription;
    public string MethodGUID => methodGUID;
    public string MethodName => methodName;
    public string MethodDescription => methodDescription;
    public bool IsInternal => isInternal;
    public IReadOnlyList<ParameterInfo> Parameters => parameters;

    public void Initialize(
        Type classType, CheatClassAttribute classAttribute, MethodInfo methodInfo, CheatMethodAttribute methodAttribute, bool isInternal)
    {
        (classGUID, className, classDescription) = (classAttribute.GUID, classType.Name, classAttribute.Description);
        (methodGUID, methodName, methodDescription) = (methodAttribute.GUID, methodInfo.Name, methodAttribute.Description);
        // Comes from the caller and not from methodAttribute, so the caller must pass
        // methodAttribute.IsInternal if the two are to agree, as GetAllCheatMethods does.
        this.isInternal = isInternal;
        parameters = [.. methodInfo.GetParameters().Select(static p => new ParameterInfo(p))];
    }

    /// <summary>
    /// Hides the reflection class of the same name inside CheatMethodInfo, which is why the
    /// constructor below spells out System.Reflection.ParameterInfo.
    /// </summary>
    public sealed class ParameterInfo
    {
        [Saved] private string internalType = "";
        [Saved] private string type = "";
        [Saved] private string name = "";
        [Saved] private bool hasDefaultValue;
        [Saved] private string? defaultValue;

        public ParameterInfo()
        {
        }

        internal ParameterInfo(System.Reflection.ParameterInfo parameter)
        {
            (internalType, type) = (parameter.ParameterType.FullName ?? "", parameter.ParameterType.Name);
            (name, hasDefaultValue) = (parameter.Name ?? "", parameter.HasDefaultValue);
            // Null means either no default or a default that is null, and only hasDefaultValue
            // tells these apart. For example, a bool parameter with the default false gives
            // "False", and a string parameter with the default "" gives an empty text.
            defaultValue = hasDefaultValue && parameter.DefaultValue is { } given ? CheatArgument.Write(given) : null;
        }

        /// <summary>Full name of the parameter's type.</summary>
        public string InternalType => internalType;

        /// <summary>Short name of the parameter's type.</summary>
        public string Type => type;
        public string Name => name;
        public bool HasDefaultValue => hasDefaultValue;
        public string? DefaultValue => defaultValue;
    }
}
