namespace Fernhallow;

/// <summary>Record that can be converted to a dictionary, which is the format of an online database.</summary>
public interface IFirestoreSerializable
{
    /// <summary>Reads the record from a dictionary. Values that are missing there become empty.</summary>
    void SetData(IReadOnlyDictionary<string, object> map);

    Dictionary<string, object> ToDictionary();
}
