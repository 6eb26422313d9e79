namespace Fernhallow;

/// <summary>
/// Builds the round door in the window for codes. Its animator has the clips "Closed", "Asked" while an answer is awaited, "Right" with a
/// squirrel that brings a coin, and "Wrong" with two eyes that look out.
/// </summary>
public static class OakDoor
{
    public static SceneObject Compose(RectLayout rect) => Ui.Drawing("oak-door", rect)
        .With(new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Oak"), Unscaled = true }, new PlayAudioAnimation());
}
