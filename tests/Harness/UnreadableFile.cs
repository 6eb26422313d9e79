namespace Fernhallow.Engine;

/// <summary>For a while it doesn't give one file.</summary>
public sealed class UnreadableFile : IDisposable
{
    public UnreadableFile(TimeSpan length, string refused)
    {
        var end = Time.Device.GetUtcNow() + length;
        SavedStates.Reading = file =>
        {
            if (file == refused && Time.Device.GetUtcNow() < end) throw new IOException("Input/output error", 5);
        };
    }

    public void Dispose() => SavedStates.Reading = null;
}
