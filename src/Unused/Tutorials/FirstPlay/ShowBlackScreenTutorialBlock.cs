/*
 * Sets the fade group to full opacity when the step is triggered, and fades it linearly back to
 * zero when the step finishes.
 */
namespace Fernhallow;

/// <summary>Tutorial step during which the screen is dark.</summary>
public sealed class ShowBlackScreenTutorialBlock : TutorialBlockBase
{
    public required Group _TutorialFade { get; init; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        _TutorialFade.Opacity = 1;
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _TutorialFade.FadeTo(0, 1).With(Ease.Linear);
    }
}
