namespace Fernhallow;

/// <summary>A building is tapped, and its window explains the rest.</summary>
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
