namespace Fernhallow;

/// <summary>What authoring tools ask about the types of the game.</summary>
public static class NarrativeEngineUtility
{
    /// <summary>Everything that can be made and comes from a type.</summary>
    public static List<Type> FindSubTypesOf(Type parent) =>
        [.. parent.Assembly.GetTypes().Where(t => !t.IsAbstract && t.IsSubclassOf(parent))];

    /// <summary>The same, and the type itself, even one that can't be made.</summary>
    public static List<Type> FindSubTypesOfIncludingParent(Type parent) => [.. FindSubTypesOf(parent), parent];

    /// <inheritdoc cref="NActivityDatabase.ValidateName"/>
    public static string ValidateAssetName(string name, IEnumerable<string> names) => NActivityDatabase.ValidateName(name, names);
}
