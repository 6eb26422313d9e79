namespace Fernhallow.Tests;

/// <summary>
/// Checks that every moment that waits for an announcement gets one. A later part of a tale must be announced by the part before it, and
/// any other moment by any dialogue. The first part of a tale needs no announcement. Also checks that there is a letter from every
/// neighbour who arrives after the letterbox.
/// </summary>
public sealed class Tales : IContentCheck
{
    /// <summary>Number of neighbours who arrive before the letterbox.</summary>
    private const int NeighboursWithoutLetter = 2;

    /// <summary>
    /// Checks moments that replace each other at the same place, such as the parts of a tale. Their names begin with the name of the first
    /// one: "Egg", "EggHat", "EggKnock".
    /// </summary>
    private static IEnumerable<string> CheckVersions(ILookup<string, string> tellers)
    {
        var lines = TableFile.Read("activities");
        foreach (var forms in lines.GroupBy(r => lines.First(f => r.Text("name").StartsWith(f.Text("name"), StringComparison.Ordinal))))
        {
            foreach (var (first, later) in forms.SelectMany((a, i) => forms.Skip(i + 1).Select(b => (a, b))))
            {
                var name = first.Text("name");
                if (!AreApart(first, later) && !AreApart(later, first))
                    yield return $"{later.SourceLocation}: insteadOf: {name} can appear there at the same time";
                if (first.Text("x") != later.Text("x") || first.Text("y") != later.Text("y"))
                    yield return $"{later.SourceLocation}: x, y: {name} has another position";
                if (tellers[later.Text("name")].Contains(name) && later.Text("told") != "TRUE")
                    yield return $"{later.SourceLocation}: told: must be TRUE, because {name} announces this moment";
            }
        }
    }

    private static bool AreApart(TableRow one, TableRow other) =>
        one.Text("insteadOf").Split(' ').Contains(other.Text("name"))
        || (one.Text("item") is { Length: > 0 } item && item == other.Text("withoutItem"));

    public IEnumerable<string> FindErrors()
    {
        var tellers = FlowchartAssetRecord.GetFlowcharts().SelectMany(static f => f.Blocks.SelectMany(static b => b.Commands)
            .OfType<SetActivityStartAppearDate>().Where(static c => c.Mode != SetActivityStartAppearDate.DateMode.NeverAgain)
            .Select(c => (Of: c.ActivityId, By: f.Owner.Name))).ToLookup(static t => t.Of, static t => t.By);
        var announced = NActivityDatabase.GetSceneById(0)!.activities
            .Where(static a => a.exclusions.availabilityMode == AvailabilityMode.WaitForAppearDateSet).ToArray();
        foreach (var moment in announced)
        {
            if (moment.exclusions.excludedActivities is [.., var before])
            {
                if (!tellers[moment.dataName].Contains(before.dataName))
                    yield return $"{before.dataName}.json: it doesn't announce {moment.dataName}, which therefore never appears";
            }
            else if (!tellers[moment.dataName].Any() && !announced.Any(a => a.exclusions.excludedActivities.Contains(moment)))
                yield return $"activities.csv: no dialogue announces {moment.dataName}, which therefore never appears";
        }
        foreach (var error in CheckVersions(tellers)) yield return error;
        var writers = FlowchartAssetRecord.GetFlowcharts().Where(static f => f.Owner.Name == "Letters").SelectMany(static f => f.Blocks)
            .SelectMany(static b => b.Commands).OfType<ReadLetter>().SelectMany(static c => c.Letters).ToHashSet();
        foreach (var row in TableFile.Read("characters").Skip(NeighboursWithoutLetter)
            .Where(r => !writers.Contains(CharactersData.SpeakerKeyOf(r.Text("id")))))
            yield return $"{row.SourceLocation}: Letters.json has no letter from {row.Text("id")}";
    }
}
