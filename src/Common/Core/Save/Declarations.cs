/*
 * Holds value carriers without access to the save: definitions of variables that compare by
 * content, and asset paths joined once at construction.
 */
namespace Fernhallow;

/// <summary>
/// Definition of a saved variable that a module needs. A tool can compare it with the definition in the table of variables.
/// </summary>
public class NewVariableGenericInfo
{
    public string collectionName = "";
    public string variableName = "";
    public string defValueString = "";
    public string description = "";
    public Guid idVariable;
    /// <summary>
    /// Stays Int, the zero value, until assigned.
    /// </summary>
    public PersistentTypeData.TypeData typeData;
}

public sealed class VariableRev : NewVariableGenericInfo
{
    /// <summary>
    /// The order differs from AssignValues, where collectionName comes first; swapped strings would
    /// still compile.
    /// </summary>
    public VariableRev(string variableName, string defaultValue,
        PersistentTypeData.TypeData typeData, string collectionName, string description, Guid idVariable) =>
        AssignValues(collectionName, variableName, defaultValue, typeData, description, idVariable);

    /// <summary>
    /// Overwrites all six fields, which changes the hash code, so don't call it while the object is
    /// a key in a dictionary or set.
    /// </summary>
    public void AssignValues(string collectionName,
        string variableName, string defaultValue, PersistentTypeData.TypeData typeData, string description, Guid idVariable)
    {
        this.collectionName = collectionName;
        this.variableName = variableName;
        defValueString = defaultValue;
        this.typeData = typeData;
        this.description = description;
        this.idVariable = idVariable;
    }

    /// <summary>
    /// Also accepts a plain NewVariableGenericInfo, but the reverse call compares references.
    /// </summary>
    public override bool Equals(object? obj) => obj is NewVariableGenericInfo other
        && (idVariable, variableName, defValueString, typeData, collectionName, description)
            == (other.idVariable, other.variableName, other.defValueString, other.typeData, other.collectionName, other.description);

    /// <summary>
    /// Definitions that differ only in default value, type or description share a hash code, and
    /// Equals separates them.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(idVariable, variableName, collectionName);
}

/// <summary>Path of a data asset, both in the game's resources and in the authors' project.</summary>
public readonly struct ResourcesAssetPath(string folderPathInResources, string assetName, string extension)
{
    public readonly string FolderPathInResources = folderPathInResources;
    public readonly string FolderFullPath = "Assets/Resources/" + folderPathInResources;
    public readonly string AssetName = assetName;
    public readonly string AssetPathInResources = folderPathInResources + "/" + assetName;
    /// <summary>
    /// The extension needs its own dot: "SaveManager", "Collections" and ".asset" give
    /// "Assets/Resources/SaveManager/Collections.asset".
    /// </summary>
    public readonly string AssetFullPath = "Assets/Resources/" + folderPathInResources + "/" + assetName + extension;
}
