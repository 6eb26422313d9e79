/*
 * Moves the start of an activity's date range and keeps its end, then updates the alert entries
 * and the scene's priorities if the settings ask for it.
 */
namespace Fernhallow;

/// <summary>Dialogue command that sets the first date on which an activity may appear.</summary>
public sealed class SetActivityStartAppearDate : ActivityCommand
{
    public enum DateMode
    {
        Always,
        Custom,
        NeverAgain,
    }

    public DateMode Mode { get; set; }
    public bool ShowAlertDialog { get; set; } = true;
    public FlowchartValue<DateTime> SourceVariable { get; set; } = new();

    public override void OnEnter()
    {
        // NeverAgain takes the default case: a start at DateTime.MaxValue lies after any real
        // date.
        Window = Window with
        {
            startDate = Mode switch
            {
                DateMode.Always => DateTime.MinValue,
                DateMode.Custom => SourceVariable.Get(Flowchart),
                _ => DateTime.MaxValue,
            },
        };
        if (Mode == DateMode.Custom) NActivitiesAppearDates.SetByStory(Id);
        if (ShowAlertDialog)
        {
            Preferences.Set("DialogAlert-" + Id.ToInvariant(), 1);
            Preferences.Set("DialogAlertDate-" + Id.ToInvariant(), NumberText.Of(DateTime.MinValue));
        }
        // Removes one entry of the id, so a duplicate keeps its priority. Without a scene, nothing
        // happens.
        if (Mode == DateMode.NeverAgain) NActivityDatabase.GetActivityById(Id)?.scene?.runtimeData.RemovePriorityActivities([Id]);
        Continue();
    }
}
