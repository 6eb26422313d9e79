namespace Fernhallow.Engine;

/// <summary>Record that runs code before it is written and after it was read.</summary>
public interface IRecordHooks
{
    void OnBeforeSerialize();

    void OnAfterDeserialize();
}
