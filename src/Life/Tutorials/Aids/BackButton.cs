namespace Fernhallow;

/// <summary>Closes the current window, unless a tutorial still needs it.</summary>
public sealed class BackButton : UIButton
{
    /// <summary>Why a tutorial lets nobody go back now, or null.</summary>
    internal static string? Refusal
    {
        get
        {
            var finished = !Play.Is(PlayMode.Taught);
            if (!finished && !TutorialManager.Finished(TutorialKeys.ClaimTreeAcorns))
                return $"MainTutorialHasFinished: {finished} ClaimTreeAcorns: {false}";
            return finished && Play.Is(PlayMode.Shown) ? $"MainTutorialHasFinished: {finished} IsAnyTutorialActive: {true}" : null;
        }
    }

    public override void HandleButtonClick()
    {
        if (Refusal is { } why) Log.Warning("BackButton cant continue. " + why);
        else CloseWindow();
    }

    public void CloseWindow() => MenuController.Instance.GoBack();
}
