using System.Diagnostics;
using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>
/// The village, played by itself twice as fast as real, until it is killed. Now and then it counts up a saved number and
/// tells so: <see cref="KillFigure"/> compares that with what the next start finds.
/// </summary>
internal static class KilledGame
{
    internal const string Argument = "--play-until-killed";

    private const int Speed = 2;
    private const string Counted = "Quests:TotalQuestsFinished";

    internal static void Play(string folder)
    {
        Log.Output = null;
        Time.Device = new FastClock();
        App.PersistentFolder = folder;
        NumberText.UseCulture();
        Preferences.Open(folder);
        GameSetup.Register();
        Preferences.Set("HasShownGDPR", 1);
        Preferences.Set("PlayerAge", 10);
        SaveManager.Initialize();
        if (SaveManager.LoadedEmpty) NewGame.SkipTutorial(); // a first play that is broken off begins anew
        Loop.Start();
        Loop.Frame(0);

        var count = SaveManager.GetPersistentVariable(Counted, 0);
        Tell("found", count, 0);
        var (now, nextWrite) = (0f, 0f);
        for (var last = Stopwatch.GetTimestamp(); ; Thread.Yield())
        {
            var passed = (float)Stopwatch.GetElapsedTime(last).TotalSeconds * Speed;
            if (passed < 0.02f) continue;
            last = Stopwatch.GetTimestamp();
            now += passed;
            Loop.Frame(MathF.Min(passed, Time.LongestDelta));
            Loop.SkipDrawing();
            if (now < nextWrite)
            {
                Tell("at", count, now);
                continue;
            }
            SaveManager.SetPersistentVariable(Counted, ++count);
            Tell("wrote", count, now);
            // Sometimes quiet, and sometimes busy for longer than the save may wait.
            nextWrite = now + (count % 60 is 0 or 8 or 16 or 24 ? 6 : 0.4f);
        }
    }

    private static void Tell(string what, int count, float now) =>
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{what} {count} {now:0.000}"));

    private sealed class FastClock : TimeProvider
    {
        private readonly DateTimeOffset _start = System.GetUtcNow();
        private readonly long _began = System.GetTimestamp();

        public override DateTimeOffset GetUtcNow() => _start + System.GetElapsedTime(_began) * Speed;

        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
            new FastTimer(System.CreateTimer(callback, state, Fast(dueTime), Fast(period)));
    }

    private sealed class FastTimer(ITimer timer) : ITimer
    {
        public bool Change(TimeSpan dueTime, TimeSpan period) => timer.Change(Fast(dueTime), Fast(period));

        public void Dispose() => timer.Dispose();

        public ValueTask DisposeAsync() => timer.DisposeAsync();
    }

    private static TimeSpan Fast(TimeSpan wait) => wait == Timeout.InfiniteTimeSpan ? wait : wait / Speed;
}
