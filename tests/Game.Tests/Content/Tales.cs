namespace Fernhallow.Tests;

/// <summary>Whatever waits until it is told of is told of: the next part of a tale in the part before it, anything else by anybody. First
/// parts begin by themselves. And whoever is still to come writes a letter before.</summary>
public sealed class Tales : IContentCheck
{
    /// <summary>Neighbours who are there before there is a letterbox.</summary>
    private const int First = 2;

    public IEnumerable<string> Faults()
    {
        var tellers = FlowchartAssetRecord.GetFlowcharts().SelectMany(static f => f.Blocks.SelectMany(static b => b.Commands)
            .OfType<SetActivityStartAppearDate>().Where(static c => c.Mode != SetActivityStartAppearDate.DateMode.NeverAgain)
            .Select(c => (Of: c.ActivityId, By: f.Owner.Name))).ToLookup(static t => t.Of, static t => t.By);
        var told = NActivityDatabase.GetSceneById(0)!.activities
            .Where(static a => a.exclusions.availabilityMode == AvailabilityMode.WaitForAppearDateSet).ToArray();
        foreach (var moment in told)
        {
            if (moment.exclusions.excludedActivities is [.., var before])
            {
                if (!tellers[moment.dataName].Contains(before.dataName))
                    yield return $"{before.dataName}.json: it doesn't tell of {moment.dataName}, which nobody would ever meet";
            }
            else if (!tellers[moment.dataName].Any() && !told.Any(a => a.exclusions.excludedActivities.Contains(moment)))
                yield return $"activities.csv: nobody tells of {moment.dataName}, which waits for it";
        }
        var writers = FlowchartAssetRecord.GetFlowcharts().Where(static f => f.Owner.Name == "Letters").SelectMany(static f => f.Blocks)
            .SelectMany(static b => b.Commands).OfType<AwaitsNeighbour>().Select(static c => c.Neighbour).ToHashSet();
        foreach (var row in TableFile.Read("characters").Skip(First).Where(r => !writers.Contains(r.Text("id"))))
            yield return $"{row.Place}: Letters.json has no letter from {row.Text("id")}";
    }
}
