/*
 * Describes one command by plain names, GUIDs and parameter texts, so that a menu can list it
 * without touching reflection. It is filled by Initialize, either from a type and method at hand
 * or after both were looked up by their GUIDs; the empty constructor leaves the fields blank until
 * then.
 */
using System.Reflection;

namespace Fernhallow.DevTools;

/// <summary>A command as lists show it.</summary>
public sealed class CheatMethodInfo
{
    public string classGUID = "";
    public string className = "";
    public string classDescription = "";
    public string methodGUID = "";
    public string methodName = "";
    public string methodDescription = "";
    public bool isInternal;
    public ParameterInfo[] parameters = [];

    public CheatMethodInfo()
    {
    }

    public CheatMethodInfo(
        Type classType, CheatClassAttribute classAttribute, MethodInfo methodInfo, CheatMethodAttribute methodAttribute, bool isInternal) =>
        Initialize(classType, classAttribute, methodInfo, methodAttribute, isInternal);

    /// <exception cref="KeyNotFoundException">There is no such command.</exception>
    public CheatMethodInfo(string classGuid, string methodGuid, bool isInternal)
    {
        // The class is looked up first, because the method's GUID is only searched for within it.
        // Either one missing throws before any field is set.
        var type = CheatSystemUtility.GetClassByGuid(classGuid, out var ofClass)
            ?? throw new KeyNotFoundException("There's no Cheat Class with the GUID " + classGuid);
        var method = CheatSystemUtility.GetMethodInfoByGuid(type, methodGuid, out var ofMethod)
            ?? throw new KeyNotFoundException($"There's no Cheat Method in the class {type.Name} with the GUID {methodGuid}");
        Initialize(type, ofClass!, method, ofMethod!, isInternal);
    }

    public void Initialize(
        Type classType, CheatClassAttribute classAttribute, MethodInfo methodInfo, CheatMethodAttribute methodAttribute, bool isInternal)
    {
        (classGUID, className, classDescription) = (classAttribute.GUID, classType.Name, classAttribute.Description);
        (methodGUID, methodName, methodDescription) = (methodAttribute.GUID, methodInfo.Name, methodAttribute.Description);
        this.isInternal = isInternal;
        // Keeps the order of the method's own parameters, which the values for a call have to
        // follow.
        parameters = [.. methodInfo.GetParameters().Select(static p => new ParameterInfo
        {
            internalType = p.ParameterType.FullName ?? "",
            type = p.ParameterType.Name,
            name = p.Name ?? "",
            hasDefaultValue = p.HasDefaultValue,
            defaultValue = p is { HasDefaultValue: true, DefaultValue: { } given } ? CheatArgument.Write(given) : null,
        })];
    }

    public sealed class ParameterInfo
    {
        /// <summary>
        /// For an int this is "System.Int32", while type is "Int32"; it is empty where reflection
        /// has no full name.
        /// </summary>
        public string internalType = "";

        /// <summary>The last part of the type's name.</summary>
        public string type = "";

        public string name = "";
        public bool hasDefaultValue;
        /// <summary>
        /// Null both without a default and with a default of null; hasDefaultValue tells the two
        /// apart.
        /// </summary>
        public string? defaultValue;
    }
}
