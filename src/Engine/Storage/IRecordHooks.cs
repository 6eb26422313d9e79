namespace Fernhallow.Engine;

/// <summary>A record that has to get ready before it is written, or to put itself together after it was read.</summary>
public interface IRecordHooks
{
    void OnBeforeSerialize();

    void OnAfterDeserialize();
}
