/*
 * Maps the GUIDs in codes to classes and methods by scanning attributes with reflection. A lookup
 * takes two steps: GetClassByGuid finds the class, then GetMethodInfoByGuid searches only that
 * class. Nothing is cached, so each lookup scans again.
 */
using System.Reflection;

namespace Fernhallow;

/// <summary>Finds commands and their classes by the ids in codes.</summary>
public static class CheatSystemUtility
{
    /// <summary>
    /// A command that is private, inherited or an instance method isn't found, even if it has the
    /// attribute.
    /// </summary>
    private const BindingFlags Own = BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Returns all classes with commands. Only the game's own assemblies are searched, so that no other assembly can add commands.
    /// </summary>
    public static IReadOnlyList<Type> GetAllCheatClasses() =>
    [
        .. AppDomain.CurrentDomain.GetAssemblies()
            .Where(static a => a.GetName().Name?.StartsWith(nameof(Fernhallow), StringComparison.Ordinal) == true)
            .SelectMany(static a => a.GetTypes()).Where(static t => t.IsSubclassOf(typeof(CheatDefinition)) && !t.IsAbstract),
    ];

    public static CheatClassAttribute? GetAttributteFromClass(Type type) => type.GetCustomAttribute<CheatClassAttribute>();

    public static CheatMethodAttribute? GetAttributteFromMethod(MethodInfo method) => method.GetCustomAttribute<CheatMethodAttribute>();

    public static Type? GetClassByGuid(string guid) => GetClassByGuid(guid, out _);

    public static Type? GetClassByGuid(string guid, out CheatClassAttribute? attribute)
    {
        foreach (var type in GetAllCheatClasses())
        {
            attribute = GetAttributteFromClass(type);
            // Ignores the case of the GUID. A class without the attribute never matches, since its
            // GUID is null here, and if two classes share a GUID, the first one wins.
            if (guid.Equals(attribute?.GUID, StringComparison.OrdinalIgnoreCase)) return type;
        }
        // Needed because the loop leaves the attribute of the last class it examined in the out
        // parameter.
        attribute = null;
        return null;
    }

    /// <summary>
    /// Reflection guarantees no order of methods, so sorting by metadata token keeps the list
    /// stable.
    /// </summary>
    public static IReadOnlyList<MethodInfo> GetAllCheatMethods(Type cheatClass) =>
        [.. cheatClass.GetMethods(Own).Where(static m => GetAttributteFromMethod(m) != null).OrderBy(static m => m.MetadataToken)];

    public static MethodInfo? GetMethodInfoByGuid(Type classType, string guid) => GetMethodInfoByGuid(classType, guid, out _);

    public static MethodInfo? GetMethodInfoByGuid(Type classType, string guid, out CheatMethodAttribute? attribute)
    {
        foreach (var method in GetAllCheatMethods(classType))
        {
            attribute = GetAttributteFromMethod(method);
            if (guid.Equals(attribute?.GUID, StringComparison.OrdinalIgnoreCase)) return method;
        }
        attribute = null;
        return null;
    }
}
