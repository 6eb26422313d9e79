namespace Fernhallow;

/// <summary>
/// Last step of the clothes store's tutorial: a dialogue with a cat that has not noticed the new clothes. Afterwards all stores are open.
/// </summary>
public sealed class CatDialogueClothing_TutorialBlock : TutorialStep
{
    private const float SecondsToAdmire = 3;

    /// <summary>Panel with the text about the new clothes, which the previous step has shown.</summary>
    public required DialoguesTutorial Board { get; init; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        RunAfter(SecondsToAdmire, Board.HideUIDialogue);
        if (TutorialManager.LastFinishedBlock?.Key == TutorialKeys.DressRoza)
        {
            Dialogue.GetVariable<bool>("isJustDressed")!.Value = true; // makes the dialogue begin with a pause, in which the cat arrives
            StartDialogue();
        }
        else StartDialogueWhenFree(); // after a restart, the dialogue waits until the daily greeting is over
        Hud.tutorialstoreButton!.Interactable(false);
    }

    /// <summary>Called at the end of the dialogue. Finishes the whole tutorial.</summary>
    public void Analytic()
    {
        SendAnalytic("FinishedClothingTutorial");
        TutorialManager.Finish(key);
        FinishedTutorial();
        // Zooms out, because the camera was close to the neighbour to show the new clothes.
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
