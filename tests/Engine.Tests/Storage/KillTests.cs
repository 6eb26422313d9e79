using System.Diagnostics;

namespace Fernhallow.Engine.Tests;

public class KillTests
{
    private const int Writers = 8;
    private const int KillsEach = 25;

    [Fact]
    public void Two_hundred_kills_while_writing_leave_preferences_that_can_be_read()
    {
        var configuration = new DirectoryInfo(AppContext.BaseDirectory).Parent!.Name;
        var writer = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, $"../../../../Writer/bin/{configuration}/net10.0/Writer.dll"));
        Assert.True(File.Exists(writer), writer);
        var folders = Enumerable.Range(0, Writers).Select(_ => Directory.CreateTempSubdirectory("killed").FullName).ToArray();
        Parallel.For(0, Writers, new ParallelOptions { MaxDegreeOfParallelism = Writers }, number =>
        {
            var (folder, random) = (folders[number], new Random(number)); // the same moments in each run
            for (var i = 1; i < KillsEach; i++) Kill(writer, folder, random.Next(0, 60));
            Kill(writer, folder, random.Next(0, 60), hasWritten: true); // on a busy machine all others may have come before the first write
        });
        using var game = new HeadlessGame();
        foreach (var folder in folders)
        {
            Preferences.Open(folder);
            Assert.True(Preferences.GetInt("a") > 0);
            Assert.Equal(Preferences.GetInt("a"), Preferences.GetInt("b"));
            Assert.Equal(20_000, Preferences.GetText("text").Length);
            Preferences.Close();
            Assert.DoesNotContain(Directory.GetFiles(folder), f => f.Contains("broken"));
            Directory.Delete(folder, recursive: true);
        }
    }

    private static void Kill(string writer, string folder, int afterMilliseconds, bool hasWritten = false)
    {
#pragma warning disable RS0030 // a child process is what this test is about
        using var process = Process.Start(new ProcessStartInfo("dotnet", [writer, folder]) { RedirectStandardOutput = true })!;
        process.StandardOutput.ReadLine();
        if (hasWritten) process.StandardOutput.ReadLine();
        Thread.Sleep(afterMilliseconds);
#pragma warning restore RS0030
        process.Kill();
        process.WaitForExit();
    }
}
