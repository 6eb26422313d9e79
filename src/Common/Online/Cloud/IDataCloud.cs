namespace Fernhallow;

/// <summary>One part of the data that is uploaded to the cloud.</summary>
public interface IDataCloud
{
    /// <summary>Registers this part with the <see cref="CloudManager"/>.</summary>
    void Initialize();

    /// <returns>The name of this part, and its data as JSON.</returns>
    (string Key, string Json) Serialize();

    void Deserialize(string json);
}
