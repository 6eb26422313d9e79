namespace Fernhallow;

/// <summary>Dialogue command that deletes the first and the last date on which activities may appear.</summary>
public sealed class ResetAppearDate : Command
{
    [System.Text.Json.Serialization.JsonPropertyName("activityId")]
    public List<string> Activities { get; set; } = [];

    public override string Summary => Activities.Find(static a => NActivityDatabase.IdOf(a) < 0) is { } unknown
        ? $"Error: No activity {unknown}" : string.Join(", ", Activities);

    public override void OnEnter()
    {
        foreach (var activity in Activities)
            NActivitiesAppearDates.RemoveSetDate(NActivityDatabase.IdOf(activity), updateSavedDataAfter: true);
        Continue();
    }
}
