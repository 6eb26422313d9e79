namespace Fernhallow;

/// <summary>Somebody passes by and has noticed nothing. Then the stores are open.</summary>
public sealed class CatDialogueClothing_TutorialBlock : TutorialStep
{
    private const float SecondsToAdmire = 3;

    /// <summary>They stand there since somebody was dressed.</summary>
    public required DialoguesTutorial Board { get; init; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        RunAfter(SecondsToAdmire, Board.HideUIDialogue);
        if (TutorialManager.LastFinishedBlock?.Key == TutorialKeys.DressRoza)
        {
            Dialogue.GetVariable<bool>("isJustDressed")!.Value = true; // then the talk begins with a pause, in which somebody comes by
            StartDialogue();
        }
        else StartDialogueWhenFree(); // after a start the greeting of the day is heard first
        Hud.tutorialstoreButton!.Interactable(false);
    }

    /// <summary>The talk ends with it.</summary>
    public void Analytic()
    {
        SendAnalytic("FinishedClothingTutorial");
        TutorialManager.Finish(key);
        FinishedTutorial();
        // it was near for the new clothes
        CameraController.ZoomCamera(MathF.Max(CameraController.CameraZoom, CameraController.CameraSettingsSO.GameplayCameraZoom), 0.7f);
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
