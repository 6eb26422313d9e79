using System.Globalization;
using System.IO.Pipes;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Fernhallow.Engine;

/// <summary>
/// Lets one program at a time use a folder: of two that save there, the last to end would win. A second start brings the window of
/// the first one to the front instead. The system ends the claim with the process, however that ends.
/// </summary>
public sealed partial class ProcessLock : IDisposable
{
    internal const string FileName = "in-use";

    private const int AnyProcess = -1;

    /// <summary>What a call is answered with.</summary>
    private const byte IsInFront = 0, ShowsMessage = 1;

    /// <summary>How the systems say that a file is in another's hands.</summary>
    private static readonly int[] _lockedErrorCodes = [11, 35, unchecked((int)0x80070020), unchecked((int)0x80070021)];

    private readonly FileStream? _file;
    private readonly CancellationTokenSource _ended = new();

    private ProcessLock(FileStream? file) => _file = file;

    /// <summary>How long a call waits for its answer: a slow machine takes long to begin. A test need not wait for it.</summary>
    internal static TimeSpan AnswerTimeout { get; set; } = TimeSpan.FromSeconds(10);

    /// <returns>Null when another program uses the folder.</returns>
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
            Log.Warning($"{folder} can't be claimed, another program may use it, too: {exception.Message}");
            return new ProcessLock(null);
        }
    }

    /// <summary>Another program holds the file.</summary>
    internal static bool IsTaken(Exception exception) => exception is IOException && _lockedErrorCodes.Contains(exception.HResult);

    /// <summary>Claims the folder, or brings the window of the program that uses it to the front.</summary>
    /// <returns>Null when the player goes on there.</returns>
    /// <exception cref="StartupException">The game there doesn't answer.</exception>
    public static ProcessLock? ClaimOrActivateOther(string folder) =>
        Claim(folder) ?? (ActivateOther(folder) ? null : Claim(folder) // it has ended meanwhile
            ?? throw Failure(StartupMessages.Current.OtherNotResponding));

    /// <summary>Brings the window of the program that uses the folder to the front.</summary>
    /// <returns>Whether its game has answered. If not, it has ended meanwhile, or it is stuck.</returns>
    /// <exception cref="StartupException">It waits until the player has read a message.</exception>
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
        _file?.Dispose(); // whoever has called hears the end, and claims it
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
                    // Whoever called has hung up already; it was a call all the same.
                }
                var caller = server;
                server = Open(pipe); // the next one listens before this one goes: somebody may be calling just now
                _ = HandleRequest(caller);
            }
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A second start can't call this one: {exception.Message}");
        }
        finally
        {
            server?.Dispose();
        }
    }

    /// <summary>Speaks for the game, which may be stuck while its process lives on.</summary>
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
            // One of the two has gone.
        }
        finally
        {
            await caller.DisposeAsync().ConfigureAwait(false);
        }
    }

    /// <summary>Windows lets a program come to the front only when the one that was started last agrees.</summary>
    [LibraryImport("user32.dll")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AllowSetForegroundWindow(int process);

    private static NamedPipeServerStream Open(string pipe) =>
        new(pipe, PipeDirection.Out, NamedPipeServerStream.MaxAllowedServerInstances, PipeTransmissionMode.Byte,
            PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);

    /// <summary>The same for every start: wherever that looks for passing things, and whatever links lead it to the folder. Short, for
    /// some systems allow few letters.</summary>
    private static string PipeName(string folder)
    {
        var sum = SHA256.HashData(Encoding.UTF8.GetBytes(ResolveLinks(Path.GetFullPath(folder))));
        var name = App.ProductName.ToLowerInvariant() + "-" + Convert.ToHexString(sum)[..16];
        return OperatingSystem.IsWindows() ? name : "/tmp/CoreFxPipe_" + name; // as the system would call it without another TMPDIR
    }

    private static string ResolveLinks(string path)
    {
        if (Path.GetDirectoryName(path) is not { } parent) return path;
        path = Path.Combine(ResolveLinks(parent), Path.GetFileName(path));
        return Directory.ResolveLinkTarget(path, returnFinalTarget: true) is { } real ? ResolveLinks(real.FullName) : path;
    }
}
