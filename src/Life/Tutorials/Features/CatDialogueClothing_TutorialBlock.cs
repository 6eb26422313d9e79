namespace Fernhallow;

/// <summary>Somebody passes by and has noticed nothing. Then the stores are open.</summary>
public sealed class CatDialogueClothing_TutorialBlock : TutorialStep
{
    private const float SecondsToAdmire = 3;

    /// <summary>They stand there since somebody was dressed.</summary>
    public required DialoguesTutorial Words { get; init; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        After(SecondsToAdmire, Words.HideUIDialogue);
        // The talk begins with a pause, in which the new clothes are admired. After a start there is none, for no tap is answered in it;
        // but the greeting of the day is heard first.
        if (TutorialManager.LastFinishedBlock?.Key == TutorialKeys.DressRoza) Tell();
        else TellWhenFree(block: "Talk");
        Hud.tutorialstoreButton!.Interactable(false);
    }

    /// <summary>The talk ends with it.</summary>
    public void Analytic()
    {
        SendAnalytic("FinishedClothingTutorial");
        TutorialManager.Finish(key);
        FinishedTutorial();
        Eye.ZoomCamera(MathF.Max(Eye.CameraZoom, Eye.CameraSettingsSO.GameplayCameraZoom), 0.7f); // it was near for the new clothes
        if (MenuController.Instance.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID) is not BuildingStoreUI store) return;
        foreach (var tab in (BuildingStoreTab[])[store.TaskBuldingsStoreTab, store.RestStationStoreTab, store.SpecialBuildingsStoreTab])
        {
            tab.SetButtonsInteractable(true);
            tab.EnableTab(true);
            tab.SetTabButtonInteractable(true);
        }
        store.Initialize();
    }

    public static void FinishedTutorial() => ClothingTutorialController.Instance.CompleteTutorial();
}
