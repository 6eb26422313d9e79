namespace Fernhallow;

/// <summary>Closes the current window, unless a tutorial still needs it.</summary>
public sealed class BackButton : UIButton
{
    /// <summary>Why a tutorial lets nobody go back now, or null.</summary>
    internal static string? Refusal
    {
        get
        {
            var finished = !GameStates.Is(GameState.MainTutorial);
            if (!finished && !TutorialManager.Finished(TutorialKeys.ClaimTreeAcorns))
                return $"MainTutorialHasFinished: {finished} ClaimTreeAcorns: {false}";
            return finished && GameStates.Is(GameState.FeatureTutorial) ? $"MainTutorialHasFinished: {finished} IsAnyTutorialActive: {true}"
                : null;
        }
    }

    public override void HandleButtonClick()
    {
        if (Refusal is { } why) Log.Warning("BackButton cant continue. " + why);
        else CloseWindow();
    }

    public void CloseWindow() => MenuController.Instance.GoBack();
}
