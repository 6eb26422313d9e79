/*
 * Saves a full village into a temporary folder, then starts the game on it several times in child
 * processes, with a script that presses the store's button and quits. The time of a start ends
 * when the child reports this press on its error stream. Afterwards a headless game in this
 * process shows how much of the wait is built into the game. ReturnToVillage prepares the same
 * state for both, and needs a running HeadlessGame.
 */
using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>
/// Measures how long a returning player waits until the village can be played. Needs a display; <c>xvfb-run</c> provides one.
/// </summary>
public sealed class ArrivalBenchmark : IBenchmark
{
    private const int Starts = 5;

    public string Name => "arrival";
    public string Goal => "under 5.5 s from the start of the process until the store of a full village can be opened";

    public string Measure()
    {
        var folder = Directory.CreateTempSubdirectory("arrival").FullName;
        Save(folder);
        var script = Path.Combine(folder, "script.txt");
        File.WriteAllText(script, "press Store\nquit\n");
        var (took, worked) = (new List<double>(), new List<double>());
        for (var i = 0; i < Starts; i++)
        {
            // The clock starts before the process does, so loading the runtime counts too.
            var began = Stopwatch.GetTimestamp();
            using var process = StartBenchmark.Run("--data", folder, "--size", "1280x720", "--script", script);
            double? pressed = null;
            var errors = "";
            // ReadLine waits for the next line and returns null once the child closes the stream,
            // so the loop lasts until the script has quit the game.
            while (process.StandardError.ReadLine() is { } line)
            {
                if (line == "The script presses Store")
                {
                    pressed = Stopwatch.GetElapsedTime(began).TotalSeconds;
                    worked.Add(process.TotalProcessorTime.TotalSeconds);
                }
                if (line.StartsWith("Error", StringComparison.Ordinal)) errors += line + "\n";
            }
            process.WaitForExit();
            // An exit code of 0 isn't enough: without the reported press there is no time to add.
            if (process.ExitCode != 0 || pressed is not { } seconds) return "the store never appeared: " + errors.Trim();
            took.Add(seconds);
        }
        Directory.Delete(folder, recursive: true);
        took.Sort();
        // The lists are sorted separately, so the two medians (index 2 of 5) can come from
        // different starts.
        worked.Sort();
        return $"{took[Starts / 2]:0.0} s, at best {took[0]:0.0} s; {MeasureMinimumWait():0.0} s of this are pauses and animations. " +
            $"All threads together worked for {worked[Starts / 2]:0.0} s";
    }

    /// <summary>
    /// Seconds of pauses and animations before the village can be played. Even the fastest computer has to wait for them.
    /// </summary>
    private static double MeasureMinimumWait()
    {
        GameSetup.Register();
        using var game = new HeadlessGame(width: 1280, height: 720);
        ReturnToVillage();
        game.Restart();
        // This is the game's own clock, not a stopwatch, so the speed of this computer doesn't
        // count.
        var began = game.Clock.GetUtcNow();
        game.RunUntil(static () => InputScript.PositionOf("Store") != null);
        return (game.Clock.GetUtcNow() - began).TotalSeconds;
    }

    private static void Save(string folder)
    {
        GameSetup.Register();
        using var game = new HeadlessGame();
        // The folder has to be open before the village is saved, because the child processes read
        // their data from there.
        Preferences.Open(folder);
        ReturnToVillage();
        Loop.Quit();
        Preferences.Close();
    }

    private static void ReturnToVillage()
    {
        NewGame.SkipTutorial();
        FullVillage.Save();
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData",
            // marks the daily gift as taken, because its window would cover the store
            new DailyRewardSaveData { HasClaimedToday = true, NextDailyRewardRefreshDate = "01/01/2100 00:00:00" });
        Preferences.Set("HasShownGDPR", 1);
        Preferences.Set("PlayerAge", 10);
        Preferences.Set("MySessions", 2);
        SaveManager.Serialize();
    }
}
