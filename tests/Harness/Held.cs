using System.Net.Sockets;

namespace Fernhallow.Engine;

/// <summary>A file that is there, and that nobody can open until this is over.</summary>
internal sealed class Held : IDisposable
{
    private readonly string _file;
    private readonly IDisposable _holder;

    internal Held(string file)
    {
        _file = file;
        if (OperatingSystem.IsWindows())
        {
            _holder = new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
            return;
        }
        // Other systems have no such locks, but nobody can open a socket as a file.
        var written = File.GetLastWriteTimeUtc(file);
        File.Move(file, file + ".held");
        var socket = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        socket.Bind(new UnixDomainSocketEndPoint(file));
        _holder = socket;
        File.SetLastWriteTimeUtc(file, written);
    }

    public void Dispose()
    {
        _holder.Dispose();
        if (File.Exists(_file + ".held")) File.Move(_file + ".held", _file, overwrite: true);
    }
}

/// <summary>A folder where a file should come to lie.</summary>
internal sealed class Obstacle : IDisposable
{
    private readonly string _file;

    internal Obstacle(string file) => Directory.CreateDirectory(_file = file);

    public void Dispose()
    {
        if (Directory.Exists(_file)) Directory.Delete(_file);
    }
}
