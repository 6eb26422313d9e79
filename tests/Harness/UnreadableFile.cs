namespace Fernhallow.Engine;

/// <summary>Makes a save file unreadable for a while. Reading it fails with an I/O error.</summary>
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
