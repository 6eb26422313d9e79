using Microsoft.Data.Sqlite;

namespace Fernhallow.Engine;

/// <summary>For a while it gives no preferences but their copies. The clock is that of the test, and a start that waits moves it.</summary>
public sealed class RefusingDisk : IDisposable
{
    private readonly (Action, TimeProvider) _before = (PreferencesFile.Pause, PreferencesFile.Clock);

    public RefusingDisk(HandClock clock, TimeSpan length)
    {
        var end = clock.GetUtcNow() + length;
        PreferencesFile.Clock = clock;
        PreferencesFile.Pause = () => clock.Advance(TimeSpan.FromSeconds(0.25));
        FoundPreferences.Reading = file =>
        {
            if (!file.Contains(".good") && clock.GetUtcNow() < end) throw new SqliteException("disk I/O error", 10);
        };
    }

    public void Dispose() => ((PreferencesFile.Pause, PreferencesFile.Clock), FoundPreferences.Reading) = (_before, null);
}
