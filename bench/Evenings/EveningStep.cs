namespace Fernhallow.Bench;

/// <summary>One step of a story. It means the same when others are left out.</summary>
/// <param name="Number">Also its day.</param>
/// <param name="Here">The computer on which it happens.</param>
/// <param name="There">Another one, if there is any.</param>
/// <param name="Seed">For all that is left to chance in it.</param>
/// <param name="IsClockWrong">Somewhere in the story one is, and nobody knows what was saved last.</param>
internal sealed record EveningStep(int Number, Deed Deed, int Here, int There, int Seed, bool IsClockWrong)
{
    private static readonly Deed[] _between =
    [
        Deed.OldEvening, Deed.CopyAll, Deed.CopyAll, Deed.CopyOne, Deed.CopyOne, Deed.KeepAlike, Deed.KeepAlike, Deed.KeepAlike,
        Deed.LeaveOne, Deed.LeaveOne, Deed.PutBack, Deed.PutBack, Deed.MakeBackup, Deed.RestoreBackup, Deed.Damage, Deed.Repair,
    ];

    internal static List<EveningStep> Write(int seed)
    {
        var dice = new Random(seed);
        var (computers, isClockWrong, isOld) = (dice.Next(1, 4), dice.Next(3) == 0, dice.Next(3) == 0);
        var steps = new List<EveningStep>();
        for (var evenings = 0; evenings < EveningsStory.Evenings;)
        {
            var deed = isOld && steps.Count < 2 ? Deed.OldEvening : dice.Next(5) < 3 ? Deed.Evening : dice.GetItems(_between, 1)[0];
            if (deed == Deed.Evening) evenings++;
            var here = dice.Next(computers);
            var there = (here + dice.Next(1, Math.Max(2, computers))) % computers;
            steps.Add(new EveningStep(steps.Count + 1, deed, here, there, dice.Next(), isClockWrong));
        }
        return steps;
    }
}
