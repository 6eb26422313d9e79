namespace Fernhallow;

/// <summary>Finds types of the game for authoring tools.</summary>
public static class NarrativeEngineUtility
{
    /// <summary>All classes that derive from a type and aren't abstract.</summary>
    public static List<Type> FindSubTypesOf(Type parent) =>
        [.. parent.Assembly.GetTypes().Where(t => !t.IsAbstract && t.IsSubclassOf(parent))];

    /// <summary>All classes that derive from a type and aren't abstract. The type itself is always included.</summary>
    public static List<Type> FindSubTypesOfIncludingParent(Type parent) => [.. FindSubTypesOf(parent), parent];

    /// <inheritdoc cref="NActivityDatabase.ValidateName"/>
    public static string ValidateAssetName(string name, IEnumerable<string> names) => NActivityDatabase.ValidateName(name, names);
}
