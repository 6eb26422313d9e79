namespace Fernhallow;

/// <summary>
/// The round door in the old oak. Its animator knows "Closed", "Asked" while it waits for an answer, "Right" (a squirrel brings a coin) and
/// "Wrong" (two eyes look out).
/// </summary>
public static class OakDoor
{
    public static SceneObject Compose(RectLayout rect) => Ui.Drawing("oak-door", rect)
        .With(new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Oak"), Unscaled = true }, new PlayAudioAnimation());
}
