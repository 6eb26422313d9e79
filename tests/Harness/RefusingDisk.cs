namespace Fernhallow.Engine;

/// <summary>For a while it doesn't give one file. The clock is that of the test, and a start that waits moves it.</summary>
public sealed class RefusingDisk : IDisposable
{
    private readonly (Action, TimeProvider) _before = (SavedStates.Pause, SavedStates.Clock);

    public RefusingDisk(HandClock clock, TimeSpan length, string refused)
    {
        var end = clock.GetUtcNow() + length;
        SavedStates.Clock = clock;
        SavedStates.Pause = () => clock.Advance(TimeSpan.FromSeconds(0.25));
        SavedStates.Reading = file =>
        {
            if (file == refused && clock.GetUtcNow() < end) throw new IOException("Input/output error", 5);
        };
    }

    public void Dispose() => ((SavedStates.Pause, SavedStates.Clock), SavedStates.Reading) = (_before, null);
}
