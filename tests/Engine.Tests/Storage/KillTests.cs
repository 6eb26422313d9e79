using System.Diagnostics;
using System.Globalization;

namespace Fernhallow.Engine.Tests;

public class KillTests
{
    private const int Writers = 8;
    private const int KillsEach = 12;

    /// <summary>Longest delay before the writer is killed, in microseconds. Writing a state to the disk takes about as long.</summary>
    private const int MaxDelay = 1000;

    [Fact]
    public void A_process_that_is_killed_while_saving_leaves_all_earlier_states_undamaged()
    {
        Parallel.For(0, Writers, new ParallelOptions { MaxDegreeOfParallelism = Writers }, number =>
        {
            var (folder, random) = (Directory.CreateTempSubdirectory("killed").FullName, new Random(number));
            var checkedStates = new HashSet<string>();
            for (var i = 0; i < KillsEach; i++)
            {
                var written = Kill(folder, random.Next(3), random.Next(MaxDelay));
                var states = SavedFiles.In(folder);
                foreach (var state in states.Where(checkedStates.Add)) // a state never changes after it was written
                {
                    var values = SavedFiles.Read(state);
                    Assert.Equal(values["a"], values["b"]);
                }
                if (written > 0) Assert.InRange((int)SavedFiles.Read(states[^1])["a"], written, written + 1);
            }
            Directory.Delete(folder, recursive: true);
        });
    }

    /// <summary>A writer without its parent process would continue after the end of the tests.</summary>
    [Fact]
    public void The_writer_ends_with_the_process_that_has_started_it()
    {
        var folder = Directory.CreateTempSubdirectory("killed").FullName;
        using var process = StartWriter(folder);
        process.StandardInput.Close(); // the system also closes this stream when the parent process is killed
        var hasEnded = process.WaitForExit(TimeSpan.FromSeconds(30));
        process.Kill();
        process.WaitForExit();
        Assert.True(hasEnded);
        Directory.Delete(folder, recursive: true);
    }

    private static Process StartWriter(string folder)
    {
        var writer = Path.Combine(AppContext.BaseDirectory, "Writer");
        var start = TestPlatform.IsWindows ? new ProcessStartInfo(writer + ".exe", [folder])
            : new ProcessStartInfo("dotnet", [writer + ".dll", folder]);
        start.RedirectStandardOutput = true;
        var process = ChildProcess.Start(start);
        Assert.Equal("ready", process.StandardOutput.ReadLine());
        return process;
    }

    /// <summary>Kills the writer after the given number of writes, a moment after the next write has begun.</summary>
    /// <returns>The number of the last state that the writer has reported, or 0.</returns>
    private static int Kill(string folder, int writes, int afterMicroseconds)
    {
        using var process = StartWriter(folder);
        var written = "0";
        for (; writes > 0; writes--) written = process.StandardOutput.ReadLine()!;
        var before = Files();
        SpinWait.SpinUntil(() => process.HasExited || Files().Except(before).Any());
        Assert.False(process.HasExited);
        var began = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(began).TotalMicroseconds < afterMicroseconds) Thread.SpinWait(10);
        process.Kill();
        process.WaitForExit();
        while (process.StandardOutput.ReadLine() is { } line) written = line;
        return int.Parse(written, CultureInfo.InvariantCulture);

        string[] Files() => Directory.GetFiles(folder, "*", SearchOption.AllDirectories);
    }
}
