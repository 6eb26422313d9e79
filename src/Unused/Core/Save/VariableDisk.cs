/*
 * Holds the declaration of a saved variable as an asset, and marks the text fields that refer to
 * such variables. The asset stores its id as text, whereas VariableRev uses a Guid, so the two
 * explicit conversions translate between them. Equality and hash both rest on one tuple of the
 * declared values. The attribute only carries options; its constructors all pass through one
 * initialiser for the shared flags.
 */
namespace Fernhallow;

/// <summary>Asset that declares one saved variable.</summary>
public sealed class VariableDisk : DataAsset
{
    public string idVariable = "";
    public string variableName = "";
    public string defaultValue = "";
    public PersistentTypeData.TypeData typeData;
    public string collectionName = "";
    public string description = "";

    public VariableDisk() { }

    public VariableDisk(string variableName, string defaultValue,
        PersistentTypeData.TypeData typeData, string collectionName, string description, Guid idVariable) =>
        AssignValues(collectionName, variableName, defaultValue, typeData, description, idVariable);

    /// <summary>
    /// The collection comes first here, but fourth in the constructor. Three of the parameters are
    /// neighbouring strings, so the compiler won't notice if they are swapped.
    /// </summary>
    public void AssignValues(string collectionName,
        string variableName, string defaultValue, PersistentTypeData.TypeData typeData, string description, Guid idVariable) =>
        (this.collectionName, this.variableName, this.defaultValue, this.typeData, this.description, this.idVariable) =
        (collectionName, variableName, defaultValue, typeData, description, idVariable.ToString());

    /// <summary>
    /// Guid.Parse throws a FormatException if the id isn't a valid Guid. An asset made with the
    /// parameterless constructor has an empty id, so it needs one before it can be converted.
    /// </summary>
    public static explicit operator VariableRev(VariableDisk disk) =>
        new(disk.variableName, disk.defaultValue, disk.typeData, disk.collectionName, disk.description, Guid.Parse(disk.idVariable));

    public static explicit operator VariableDisk(VariableRev rev) =>
        new(rev.variableName, rev.defValueString, rev.typeData, rev.collectionName, rev.description, rev.idVariable);

    public override bool Equals(object? obj) => obj is VariableDisk other && Facts == other.Facts;

    /// <summary>
    /// The hash changes when one of the fields changes, so an asset shouldn't be edited while it is
    /// a key in a dictionary or a member of a set.
    /// </summary>
    public override int GetHashCode() => Facts.GetHashCode();

    /// <summary>
    /// A new field has to be added here to count in both Equals and GetHashCode.
    /// </summary>
    private (string, string, string, PersistentTypeData.TypeData, string, string) Facts =>
        (idVariable, variableName, defaultValue, typeData, collectionName, description);
}

/// <summary>Tells an authoring tool to offer the saved variables for this text field.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class VariableBaseProperty : Attribute
{
    public bool multiple;
    public bool autoacomplete;
    public bool dropdown;
    public string variableProperty = "";
    public bool filterCollection;
    public bool filterType;
    public string[] collections = [];
    public int[] types = [];

    /// <summary>
    /// The shared flags are set first by the chained constructor. The collections and types stay
    /// empty arrays, not null.
    /// </summary>
    public VariableBaseProperty(
        string variableProperty, bool filterCollection, bool filterType, bool autoacomplete, bool dropdown, bool multiple)
        : this(autoacomplete, dropdown, multiple) =>
        (this.variableProperty, this.filterCollection, this.filterType) = (variableProperty, filterCollection, filterType);

    public VariableBaseProperty(string[] collections, int[] types, bool autoacomplete, bool dropdown, bool multiple)
        : this(autoacomplete, dropdown, multiple) =>
        (this.collections, this.types) = (collections, types);

    public VariableBaseProperty(bool autoacomplete, bool dropdown, bool multiple) =>
        VariableBasePropertyInitialice(autoacomplete, dropdown, multiple);

    public void VariableBasePropertyInitialice(bool autoacomplete, bool dropdown, bool multiple) =>
        (this.autoacomplete, this.dropdown, this.multiple) = (autoacomplete, dropdown, multiple);
}
