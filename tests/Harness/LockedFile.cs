namespace Fernhallow.Engine;

/// <summary>Locks a file, as another program would.</summary>
internal sealed class LockedFile(string file) : IDisposable
{
    private readonly FileStream _holder = new(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);

    public void Dispose() => _holder.Dispose();
}

/// <summary>Creates a folder at the path of a file, so that the file can't be written.</summary>
internal sealed class BlockingFolder : IDisposable
{
    private readonly string _file;

    internal BlockingFolder(string file) => Directory.CreateDirectory(_file = file);

    public void Dispose()
    {
        if (Directory.Exists(_file)) Directory.Delete(_file);
    }
}
