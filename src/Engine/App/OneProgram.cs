using System.IO.Pipes;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Fernhallow.Engine;

/// <summary>
/// Lets one program at a time use a folder: of two that save there, the last to end would win. A second start brings the window of
/// the first one to the front instead. The system ends the claim with the process, however that ends.
/// </summary>
public sealed partial class OneProgram : IDisposable
{
    internal const string FileName = "in-use";

    private const int AnyProcess = -1;

    /// <summary>How the systems say that a file is in another's hands.</summary>
    private static readonly int[] _taken = [11, 35, unchecked((int)0x80070020), unchecked((int)0x80070021)];

    private readonly FileStream? _file;
    private readonly CancellationTokenSource _ended = new();

    private OneProgram(FileStream? file) => _file = file;

    /// <returns>Null when another program uses the folder.</returns>
    public static OneProgram? Claim(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var claim = new OneProgram(
                new FileStream(Path.Combine(folder, FileName), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
            _ = claim.Listen(PipeOf(folder));
            return claim;
        }
        catch (IOException fault) when (_taken.Contains(fault.HResult))
        {
            return null;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{folder} can't be claimed, another program may use it, too: {fault.Message}");
            return new OneProgram(null);
        }
    }

    /// <summary>Brings the window of the program that uses the folder to the front.</summary>
    /// <returns>Whether it has heard.</returns>
    public static bool CallOther(string folder)
    {
        if (OperatingSystem.IsWindows()) AllowSetForegroundWindow(AnyProcess);
        try
        {
            using var pipe = new NamedPipeClientStream(".", PipeOf(folder), PipeDirection.Out, PipeOptions.CurrentUserOnly);
            pipe.Connect(2000);
            return true;
        }
        catch (Exception fault) when (fault is IOException or TimeoutException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Dispose()
    {
        _ended.Cancel();
        _file?.Dispose();
    }

    private async Task Listen(string pipe)
    {
        NamedPipeServerStream? server = null;
        try
        {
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
                // The next one listens before this one goes: somebody may be calling just now.
                var next = Open(pipe);
                await server.DisposeAsync().ConfigureAwait(false);
                server = next;
                App.CallToFront();
            }
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A second start can't call this one: {fault.Message}");
        }
        finally
        {
            server?.Dispose();
        }
    }

    /// <summary>Windows lets a program come to the front only when the one that was started last agrees.</summary>
    [LibraryImport("user32.dll")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AllowSetForegroundWindow(int process);

    private static NamedPipeServerStream Open(string pipe) =>
        new(pipe, PipeDirection.In, 2, PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);

    /// <summary>Short, for some systems allow few letters.</summary>
    private static string PipeOf(string folder) =>
        "fernhallow-" + Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(Path.GetFullPath(folder))))[..16];
}
