using System.Diagnostics;
using System.Globalization;

namespace Fernhallow.Engine.Tests;

public class KillTests
{
    private const int Writers = 8;
    private const int KillsEach = 12;

    /// <summary>In microseconds: about as long as a state takes on its way to the disk.</summary>
    private const int LongestWait = 1000;

    [Fact]
    public void Kills_in_the_midst_of_writing_leave_only_whole_states_and_lose_none_that_was_written()
    {
        Parallel.For(0, Writers, new ParallelOptions { MaxDegreeOfParallelism = Writers }, number =>
        {
            var (folder, random) = (Directory.CreateTempSubdirectory("killed").FullName, new Random(number));
            var looked = new HashSet<string>();
            for (var i = 0; i < KillsEach; i++)
            {
                var written = Kill(folder, random.Next(3), random.Next(LongestWait));
                var states = SavedFiles.In(folder);
                foreach (var state in states.Where(looked.Add)) // nobody changes them any more
                {
                    var values = SavedFiles.Read(state);
                    Assert.Equal(values["a"], values["b"]);
                }
                if (written > 0) Assert.InRange((int)SavedFiles.Read(states[^1])["a"], written, written + 1);
            }
            Directory.Delete(folder, recursive: true);
        });
    }

    /// <summary>Else it would write until somebody finds it.</summary>
    [Fact]
    public void The_writer_ends_with_whoever_has_started_it()
    {
        var folder = Directory.CreateTempSubdirectory("killed").FullName;
        using var process = StartWriter(folder);
        process.StandardInput.Close(); // as the system does for whoever is killed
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

    /// <summary>Some writings later, and a moment after the next one has begun.</summary>
    /// <returns>What was written last, as the writer knows; 0 when that was nothing.</returns>
    private static int Kill(string folder, int writings, int afterMicroseconds)
    {
        using var process = StartWriter(folder);
        var written = "0";
        for (; writings > 0; writings--) written = process.StandardOutput.ReadLine()!;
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
