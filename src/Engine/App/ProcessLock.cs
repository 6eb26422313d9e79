using System.Globalization;
using System.IO.Pipes;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Fernhallow.Engine;

/// <summary>
/// Lets only one process at a time use a folder. If two processes saved there, one of them would overwrite the data of the other. When the
/// game is started a second time, the window of the first process comes to the front instead. The operating system releases the lock when
/// the process ends, even after a crash.
/// </summary>
public sealed partial class ProcessLock : IDisposable
{
    internal const string FileName = "in-use";

    private const int AnyProcess = -1;

    /// <summary>
    /// Answers to a second process that has asked for the window of this process: the window is in front, or a message is waiting for the
    /// player.
    /// </summary>
    private const byte IsInFront = 0, ShowsMessage = 1;

    /// <summary>Error codes with which the operating systems report that another process has locked a file.</summary>
    private static readonly int[] _lockedErrorCodes = [11, 35, unchecked((int)0x80070020), unchecked((int)0x80070021)];

    private readonly FileStream? _file;
    private readonly CancellationTokenSource _ended = new();

    private ProcessLock(FileStream? file) => _file = file;

    /// <summary>
    /// Time to wait for the answer of the other process. A slow computer needs long to start the game. Tests shorten this time.
    /// </summary>
    internal static TimeSpan AnswerTimeout { get; set; } = TimeSpan.FromSeconds(10);

    /// <returns>Null if another process uses the folder.</returns>
    public static ProcessLock? Claim(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var claim = new ProcessLock(
                new FileStream(Path.Combine(folder, FileName), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
            _ = claim.Listen(folder);
            return claim;
        }
        catch (IOException exception) when (IsTaken(exception))
        {
            return null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{folder} can't be locked, so another start of the game may use it at the same time: {exception.Message}");
            return new ProcessLock(null);
        }
    }

    /// <summary>Whether an exception means that another process has locked the file.</summary>
    internal static bool IsTaken(Exception exception) => exception is IOException && _lockedErrorCodes.Contains(exception.HResult);

    /// <summary>Locks the folder, or brings the window of the process that uses it to the front.</summary>
    /// <returns>Null if the player continues in the other window.</returns>
    /// <exception cref="StartupException">The other process doesn't answer.</exception>
    public static ProcessLock? ClaimOrActivateOther(string folder) =>
        Claim(folder) ?? (ActivateOther(folder) ? null : Claim(folder) // tries again, because the other process may have ended meanwhile
            ?? throw Failure(StartupMessages.Current.OtherNotResponding));

    /// <summary>Brings the window of the process that uses the folder to the front.</summary>
    /// <returns>Whether the other process has answered. If not, it has ended meanwhile or is stuck.</returns>
    /// <exception cref="StartupException">The other process waits until the player has read a message.</exception>
    internal static bool ActivateOther(string folder)
    {
        if (OperatingSystem.IsWindows()) AllowSetForegroundWindow(AnyProcess);
        try
        {
            using var pipe = new NamedPipeClientStream(
                ".", PipeName(folder), PipeDirection.In, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            pipe.Connect(2000);
            var answerCode = new byte[1];
            var answer = pipe.ReadAsync(answerCode).AsTask();
            if (!answer.Wait(AnswerTimeout) || answer.Result == 0) return false;
            if (answerCode[0] == ShowsMessage) throw Failure(StartupMessages.Current.OtherShowsMessage);
            return true;
        }
        catch (Exception exception) when (exception is IOException or TimeoutException or UnauthorizedAccessException or AggregateException)
        {
            return false;
        }
    }

    public void Dispose()
    {
        // the lock is released before the connection is closed, because the waiting process then tries to lock the folder itself
        _file?.Dispose();
        _ended.Cancel();
    }

    private static StartupException Failure(string message) => new(string.Format(CultureInfo.InvariantCulture, message, App.ProductName));

    private async Task Listen(string folder)
    {
        NamedPipeServerStream? server = null;
        try
        {
            var pipe = PipeName(folder);
            server = Open(pipe);
            while (!_ended.IsCancellationRequested)
            {
                try
                {
                    await server.WaitForConnectionAsync(_ended.Token).ConfigureAwait(false);
                }
                catch (IOException)
                {
                    // The error is ignored, because the request was valid. The other process has already closed the connection.
                }
                var caller = server;
                server = Open(pipe); // a new pipe opens before the old one closes, because another process may connect at any time
                _ = HandleRequest(caller);
            }
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Another start of the game can't contact this process: {exception.Message}");
        }
        finally
        {
            server?.Dispose();
        }
    }

    /// <summary>Answers another process. This doesn't need the game's thread, which may be stuck while the process continues.</summary>
    private async Task HandleRequest(NamedPipeServerStream caller)
    {
        try
        {
            var front = App.BringToFront();
            while (!front.IsCompleted && !DesktopHost.ShowsMessage) await Task.Delay(50, _ended.Token).ConfigureAwait(false);
            await caller.WriteAsync(new[] { front.IsCompleted ? IsInFront : ShowsMessage }, _ended.Token).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is IOException or InvalidOperationException or OperationCanceledException)
        {
            // The error is ignored, because one of the two processes has ended.
        }
        finally
        {
            await caller.DisposeAsync().ConfigureAwait(false);
        }
    }

    /// <summary>Allows another process to come to the front. On Windows, only the program that was started last can allow this.</summary>
    [LibraryImport("user32.dll")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AllowSetForegroundWindow(int process);

    private static NamedPipeServerStream Open(string pipe) =>
        new(pipe, PipeDirection.Out, NamedPipeServerStream.MaxAllowedServerInstances, PipeTransmissionMode.Byte,
            PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);

    /// <summary>
    /// Returns the name of the pipe for a folder. All processes get the same name, even if their temporary folders differ, or if they reach
    /// the folder through a link. The name is short, because some systems limit the length.
    /// </summary>
    private static string PipeName(string folder)
    {
        var sum = SHA256.HashData(Encoding.UTF8.GetBytes(ResolveLinks(Path.GetFullPath(folder))));
        var name = App.ProductName.ToLowerInvariant() + "-" + Convert.ToHexString(sum)[..16];
        // a full path, because .NET would otherwise use the folder in TMPDIR, which can differ between processes
        return OperatingSystem.IsWindows() ? name : "/tmp/CoreFxPipe_" + name;
    }

    private static string ResolveLinks(string path)
    {
        if (Path.GetDirectoryName(path) is not { } parent) return path;
        path = Path.Combine(ResolveLinks(parent), Path.GetFileName(path));
        return Directory.ResolveLinkTarget(path, returnFinalTarget: true) is { } real ? ResolveLinks(real.FullName) : path;
    }
}
