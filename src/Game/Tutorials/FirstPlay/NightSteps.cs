/*
 * Holds the steps around the first night and the fire. The black screen step covers the view at
 * once and fades it out when it finishes, while the night step begins with its dialogue and leaves
 * the darkening to PlayNextDay. PlayNextDay does not finish the step itself. The bonfire step only
 * looks up the neighbour's tutorial request.
 */
namespace Fernhallow.Tutorials;

/// <summary>Darkens the screen for a step.</summary>
public sealed class ShowBlackScreenTutorialBlock : TutorialBlockBase
{
    public required Group _TutorialFade { get; init; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        // Set without a fade, so the screen is dark from the moment of the trigger.
        _TutorialFade.Opacity = 1;
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _TutorialFade.FadeTo(0, 1).With(Ease.Linear);
    }
}

/// <summary>Lets a night go by.</summary>
public sealed class SpendTheNightTutorialBlock : FirstPlayStep
{
    private const string KEY_DIALOGUE_TUTORIAL = "Hint_Night";

    public required DialoguesTutorial dialoguesTutorial { get; init; }
    public required Group _TutorialFade { get; init; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        Tell();
    }

    public void ShowTutorialDialogue() => dialoguesTutorial.SetDialogueTutorial(KEY_DIALOGUE_TUTORIAL);

    public void PlayNextDay()
    {
        dialoguesTutorial.HideUIDialogue();
        Tweens.Sequence()
            .Append(() => _TutorialFade.FadeTo(1, 1).With(Ease.Linear)).Interval(0.7f)
            .Append(() => _TutorialFade.FadeTo(0, 1).With(Ease.Linear)).Interval(0.2f);
    }
}

/// <summary>A fire is finished, and the first neighbour comes to it.</summary>
public sealed class FinishBuildBonfireTutorialBlock : TutorialBlockBase
{
    public Visitors.CharacterTutorialRequest? _CharacterTutorial { get; private set; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        // Searched at the trigger, so the property is null before it, and stays null if the scene
        // has none.
        _CharacterTutorial = Scenes.Find<Visitors.CharacterTutorialRequest>();
    }
}
