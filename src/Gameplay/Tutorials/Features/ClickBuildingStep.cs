namespace Fernhallow;

/// <summary>Tutorial step in which the player taps a building. The next step continues in the building's window.</summary>
public abstract class ClickBuildingStep : AtBuildingStep
{
    protected abstract TutorialKeys Next { get; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        PointWhenFree();
    }

    public void OpenDailyTasksUI()
    {
        if (Window == null)
        {
            Log.Error($"There is no window \"{WindowID}\" to explain.");
            return;
        }
        ContinueWith(Next);
        Log.Info($"{key} is done");
    }

    protected override void OnTutorialBuildingClicked() => OpenDailyTasksUI();
}
