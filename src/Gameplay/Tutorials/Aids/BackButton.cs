namespace Fernhallow;

/// <summary>Button that closes the current window, unless a tutorial still needs the window.</summary>
public sealed class BackButton : UIButton
{
    /// <summary>Log message with the reason why a tutorial blocks the button, or null if it is not blocked.</summary>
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
