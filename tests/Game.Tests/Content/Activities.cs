using Fernhallow.Narrative;
using Fernhallow.Presentation;
using Fernhallow.Village;

namespace Fernhallow.Game.Tests;

/// <summary>Every small moment can appear: it has hours, a number of its scene, a dialogue, a sound, and a place within sight.</summary>
public sealed class Activities : IContentCheck
{
    public IEnumerable<string> Faults()
    {
        var all = NActivityDatabase.GetAllActivities();
        foreach (var activity in all)
        {
            if (activity.exclusions.timeInterval.intervals.Count == 0) yield return $"{activity}: without hours it never appears";
            if (NActivityDatabase.GetActivityById(activity.id) != activity)
                yield return $"{activity}: its number is taken, or belongs to another scene";
            if (activity.ActivityController is not { } made)
                yield return $"{activity}: there is no template {activity.activityControllerPrefabPathInResources}";
            else if (activity.scene!.id == 0 && !VillageMap.Bounds.Contains(made.Owner.Position))
                yield return $"{activity}: it stands out of sight";
            if (activity is NCharacterActivityData talk && FlowchartAssetRecord.GetFlowcharts().All(f => f.Owner.Name != talk.flowchartId))
                yield return $"{activity}: there is no dialogue \"{talk.flowchartId}\"";
        }
        foreach (var row in Core.TableFile.Read("activities"))
        {
            if (AudioDatabase.GetAudioByAudioName(row.Text("sound")) == null)
                yield return $"{row.Place}: there is no sound \"{row.Text("sound")}\"";
        }
    }
}
