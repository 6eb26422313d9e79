namespace Fernhallow;

/// <summary>A record that can be written as a map, as one online service stores it.</summary>
public interface IFirestoreSerializable
{
    /// <summary>What is missing in the map becomes empty.</summary>
    void SetData(IReadOnlyDictionary<string, object> map);

    Dictionary<string, object> ToDictionary();
}
