/*
 * The curtain is two leaf sides moved by one animator, and the popup on the root gets that
 * animator directly, so it can start states and hear the end of clips.
 */
namespace Fernhallow;

/// <summary>Builds the <see cref="CurtainObject"/>, with a curtain of leaves.</summary>
internal static class Curtain
{
    internal static SceneObject Compose()
    {
        var animator = new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Curtain") };
        var popup = new CurtainObject { curtainAnimation = animator };
        // The clips report their end under this method's name, so renaming it affects them too.
        animator.On(nameof(CurtainObject.AnimationEnded), popup.AnimationEnded);
        var leaves = Ui.Container("Leaves", RectLayout.Fill(), ScreenOverlay.ComposeSide("Left"), ScreenOverlay.ComposeSide("Right"))
            .With(animator);
        return Ui.Container("Curtain", RectLayout.Fill(), leaves).With(new Group(), popup);
    }
}
