namespace Fernhallow;

/// <summary>Neighbours go to work.</summary>
public sealed class DoWorkDailyTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => CharacterRequest.OnRequestStart += count;

    protected override void Unsubscribe(Action count) => CharacterRequest.OnRequestStart -= count;
}

/// <summary>Neighbours rest.</summary>
public sealed class DoRestDailyTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => CharacterRequest.OnRestRequest += count;

    protected override void Unsubscribe(Action count) => CharacterRequest.OnRestRequest -= count;
}

/// <summary>Somebody picks up what lies on the ground.</summary>
public sealed class TakeGroundAcornsDailyTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => BackgroundCropBehavior.OnCropCollected += count;

    protected override void Unsubscribe(Action count) => BackgroundCropBehavior.OnCropCollected -= count;
}

/// <summary>The great tree is asked for its gift.</summary>
public sealed class ClaimVadoDailyTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => VadoTreeBuilding.OnVadoClaimed += count;

    protected override void Unsubscribe(Action count) => VadoTreeBuilding.OnVadoClaimed -= count;
}

/// <summary>A neighbour is dressed.</summary>
public sealed class ChangeClothesDailyTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => CharacterClothesController.OnClothesChanged += count;

    protected override void Unsubscribe(Action count) => CharacterClothesController.OnClothesChanged -= count;
}

/// <summary>A picture is taken.</summary>
public sealed class TakePhotosDailyTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => ScreenshotUI.OnScreenshotTaken += count;

    protected override void Unsubscribe(Action count) => ScreenshotUI.OnScreenshotTaken -= count;
}

/// <summary>The board hangs there: done as soon as somebody reads it.</summary>
public sealed class PlaceBuildingTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => SnuvelDailyTaskManager.OnInitialized += count;

    protected override void Unsubscribe(Action count) => SnuvelDailyTaskManager.OnInitialized -= count;
}
