/*
 * Shows a button when LevelManager reports that the next level is in reach, and hides it after a
 * tap. OnStarted hides the button and listens to the static event. OnTresholdReached then plays
 * the intro, while OnClick takes the level, plays the exit and leaves the hiding to a coroutine.
 */
namespace Fernhallow;

/// <summary>Button over the village that appears when the player can reach the next level.</summary>
public sealed class LevelUpButton : Component
{
    private const float ExitSeconds = 0.85f;

    public required SceneObject _LevelUpButton { get; init; }
    public required Animator AnimLevelUp { get; init; }

    public void OnTresholdReached()
    {
        _LevelUpButton.Active = true;
        AnimLevelUp.Play("IntroLevelUp");
    }

    public void OnClick()
    {
        LevelManager.Instance.LevelUp();
        AnimLevelUp.Play("ExitLevelUp");
        Log.Info("animacion exit");
        Run(HideLater());
    }

    internal static SceneObject Compose(InGameUIController hud)
    {
        var button = Ui.RoundButton("icon-level", "", null, RectLayout.Center(128, 136)).Named("Face");
        var moves = new Animator { Machine = Resources.Load<AnimationMachine>("Animations/LevelUp") };
        var place = Ui.Container("Level up", RectLayout.At(0.5f, 1, 128, 136, 0, -24), Ui.Container("Button", RectLayout.Fill(), button)
            .With(moves));
        // The controller sits on the outer container and switches only the inner part "Button", so
        // hiding the button doesn't deactivate the controller's own object.
        var controller = new LevelUpButton { _LevelUpButton = place.Part("Button"), AnimLevelUp = moves };
        button.Button().Clicked += controller.OnClick;
        return place.With(controller);
    }

    protected override void OnStarted()
    {
        _LevelUpButton.Active = false;
        Listen(() => LevelManager.OnTresholdReached += OnTresholdReached, () => LevelManager.OnTresholdReached -= OnTresholdReached);
    }

    private IEnumerator<Wait> HideLater()
    {
        // Hiding at once would cut off the exit animation that OnClick has just started.
        yield return Wait.Seconds(ExitSeconds);
        _LevelUpButton.Active = false;
    }
}
