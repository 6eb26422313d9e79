/*
 * Looks up the activity's id by name at each access, and gives subclasses its date range to read
 * or replace.
 */
namespace Fernhallow;

/// <summary>Base class of dialogue commands that concern one activity.</summary>
public abstract class ActivityCommand : Command
{
    public string ActivityId { get; set; } = "";

    public override string Summary => NActivityDatabase.IdOf(ActivityId) < 0 ? $"Error: No activity {ActivityId}" : ActivityId;

    protected int Id => NActivityDatabase.IdOf(ActivityId);

    /// <summary>
    /// Setting it stores both dates, so a command that changes one must copy the other.
    /// </summary>
    protected NDateRange Window
    {
        get => NActivitiesAppearDates.GetDate(Id);
        set => NActivitiesAppearDates.AddDate(Id, value, updateSavedDataAfter: true);
    }
}
