namespace Fernhallow;

/// <summary>Task that counts how often neighbours reach a building and begin to work or rest.</summary>
public sealed class DoWorkDailyTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => CharacterRequest.OnRequestStart += count;

    protected override void Unsubscribe(Action count) => CharacterRequest.OnRequestStart -= count;
}

/// <summary>Task that counts how often neighbours begin to rest.</summary>
public sealed class DoRestDailyTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => CharacterRequest.OnRestRequest += count;

    protected override void Unsubscribe(Action count) => CharacterRequest.OnRestRequest -= count;
}

/// <summary>Task that counts the crops that the player picks from the ground.</summary>
public sealed class TakeGroundAcornsDailyTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => BackgroundCropBehavior.OnCropCollected += count;

    protected override void Unsubscribe(Action count) => BackgroundCropBehavior.OnCropCollected -= count;
}

/// <summary>Task that counts the rewards that the player takes from the great tree.</summary>
public sealed class ClaimVadoDailyTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => VadoTreeBuilding.OnVadoClaimed += count;

    protected override void Unsubscribe(Action count) => VadoTreeBuilding.OnVadoClaimed -= count;
}

/// <summary>Task that counts how often the player changes a neighbour's clothes.</summary>
public sealed class ChangeClothesDailyTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => CharacterClothesController.OnClothesChanged += count;

    protected override void Unsubscribe(Action count) => CharacterClothesController.OnClothesChanged -= count;
}

/// <summary>Task that counts the photos that the player takes.</summary>
public sealed class TakePhotosDailyTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => ScreenshotUI.OnScreenshotTaken += count;

    protected override void Unsubscribe(Action count) => ScreenshotUI.OnScreenshotTaken -= count;
}

/// <summary>Task that is completed as soon as the notice board has its first tasks.</summary>
public sealed class PlaceBuildingTask : CountingDailyTask
{
    protected override void Subscribe(Action count) => SnuvelDailyTaskManager.OnInitialized += count;

    protected override void Unsubscribe(Action count) => SnuvelDailyTaskManager.OnInitialized -= count;
}
