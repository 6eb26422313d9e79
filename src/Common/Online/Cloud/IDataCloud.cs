namespace Fernhallow;

/// <summary>A part of what is sent to the cloud.</summary>
public interface IDataCloud
{
    /// <summary>Makes itself known to the manager.</summary>
    void Initialize();

    /// <returns>Its name, and what it holds as JSON.</returns>
    (string Key, string Json) Serialize();

    void Deserialize(string json);
}
