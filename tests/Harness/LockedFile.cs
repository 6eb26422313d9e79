namespace Fernhallow.Engine;

/// <summary>Another program keeps a file from everybody else.</summary>
internal sealed class LockedFile(string file) : IDisposable
{
    private readonly FileStream _holder = new(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);

    public void Dispose() => _holder.Dispose();
}

/// <summary>A folder lies where a file should be written.</summary>
internal sealed class BlockingFolder : IDisposable
{
    private readonly string _file;

    internal BlockingFolder(string file) => Directory.CreateDirectory(_file = file);

    public void Dispose()
    {
        if (Directory.Exists(_file)) Directory.Delete(_file);
    }
}
