namespace Fernhallow.Bench;

/// <summary>One step of a story. It means the same when others are left out.</summary>
/// <param name="Number">Also its day.</param>
/// <param name="Computer">The computer on which it happens.</param>
/// <param name="OtherComputer">Another one, if there is any.</param>
/// <param name="Seed">For all that is left to chance in it.</param>
/// <param name="IsClockWrong">Somewhere in the story one is, and nobody knows what was saved last.</param>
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
            var deed = isOld && steps.Count < 2 ? FolderEvent.OldVersionEvening : dice.Next(5) < 3 ? FolderEvent.Evening
                : dice.GetItems(_eventsBetweenEvenings, 1)[0];
            if (deed == FolderEvent.Evening) evenings++;
            var here = dice.Next(computers);
            var there = (here + dice.Next(1, Math.Max(2, computers))) % computers;
            steps.Add(new EveningStep(steps.Count + 1, deed, here, there, dice.Next(), isClockWrong));
        }
        return steps;
    }
}
