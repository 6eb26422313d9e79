/*
 * Describes a saved variable and holds its default both as a typed value and as text. genericClass
 * gives plain text a type of its own, which the constructor recognises and takes over
 * unserialised.
 */
namespace Fernhallow;

public sealed class NewVariableInfo<T> : NewVariableGenericInfo
{
    public T defaultValue;

    public NewVariableInfo(string collectionName, string variableName, T defaultValue, string description, Guid idVariable)
    {
        typeData = PersistentTypeData.GetEnumFromType(defaultValue);
        this.collectionName = collectionName;
        this.variableName = variableName;
        this.defaultValue = defaultValue;
        this.description = description;
        this.idVariable = idVariable;
        defValueString = defaultValue is genericClass text ? text.value : SavedText.Write(defaultValue);
    }
}

/// <summary>A text that is saved as it is. Other objects are saved as JSON.</summary>
public sealed class genericClass(string value)
{
    public string value = value;

    public override bool Equals(object? obj) => obj is genericClass other && other.value == value;

    /// <summary>
    /// Hashes the same characters that Equals compares, so equal texts share a hash. Changing value
    /// while the object is a dictionary key would make its entry unfindable.
    /// </summary>
    public override int GetHashCode() => value.GetHashCode(StringComparison.Ordinal);

    public override string ToString() => value;
}

public static class IdGenerator
{
    public static Guid Generate() => Guid.NewGuid();

    /// <summary>
    /// Keeps the sign: 27 gives 7, and -27 gives -7.
    /// </summary>
    public static int lastDigit(int n) => n % 10;
}
