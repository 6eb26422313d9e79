namespace Fernhallow.Bench;

/// <summary>
/// One step of an <see cref="EveningsSimulation"/>. A step has the same effect if other steps are left out, so a simulation with an error
/// can be shortened.
/// </summary>
/// <param name="Number">Position in the simulation, and the day on which the step happens.</param>
/// <param name="Computer">Index of the computer on which the step happens.</param>
/// <param name="OtherComputer">Index of a second computer. The same as the first if there is only one.</param>
/// <param name="Seed">Seed for all random choices in the step.</param>
/// <param name="IsClockWrong">Whether some clocks in the simulation are wrong, so that dates don't show which save is the latest.</param>
internal sealed record EveningStep(int Number, FolderEvent Event, int Computer, int OtherComputer, int Seed, bool IsClockWrong)
{
    private static readonly FolderEvent[] _eventsBetweenEvenings =
    [
        FolderEvent.OldVersionEvening, FolderEvent.CopyAll, FolderEvent.CopyAll, FolderEvent.CopyOne, FolderEvent.CopyOne,
        FolderEvent.Synchronize, FolderEvent.Synchronize, FolderEvent.Synchronize,
        FolderEvent.KeepOnlyOne, FolderEvent.KeepOnlyOne, FolderEvent.RestoreRemoved, FolderEvent.RestoreRemoved, FolderEvent.MakeBackup,
            FolderEvent.RestoreBackup, FolderEvent.Damage, FolderEvent.Repair,
    ];

    internal static List<EveningStep> Write(int seed)
    {
        var dice = new Random(seed);
        var (computers, isClockWrong, isOld) = (dice.Next(1, 4), dice.Next(3) == 0, dice.Next(3) == 0);
        var steps = new List<EveningStep>();
        for (var evenings = 0; evenings < EveningsSimulation.EveningCount;)
        {
            var nextEvent = isOld && steps.Count < 2 ? FolderEvent.OldVersionEvening : dice.Next(5) < 3 ? FolderEvent.Evening
                : dice.GetItems(_eventsBetweenEvenings, 1)[0];
            if (nextEvent == FolderEvent.Evening) evenings++;
            var here = dice.Next(computers);
            var there = (here + dice.Next(1, Math.Max(2, computers))) % computers;
            steps.Add(new EveningStep(steps.Count + 1, nextEvent, here, there, dice.Next(), isClockWrong));
        }
        return steps;
    }
}
