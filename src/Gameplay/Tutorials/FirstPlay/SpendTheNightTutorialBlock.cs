namespace Fernhallow;

/// <summary>Tutorial step that fades the screen out and in again, as if a night had passed.</summary>
public sealed class SpendTheNightTutorialBlock : FirstPlayStep
{
    private const string KEY_DIALOGUE_TUTORIAL = "Hint_Night";

    public required DialoguesTutorial dialoguesTutorial { get; init; }
    public required Group _TutorialFade { get; init; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        StartDialogue();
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
