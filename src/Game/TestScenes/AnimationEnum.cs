/*
 * Logs a line whenever a different animation is chosen. Compose makes one button per enum value,
 * and all of them call ChangeAnimation on the same component, as the space key does for ChopWood.
 */
namespace Fernhallow;

/// <summary>Test page that logs each change of an animation.</summary>
public sealed class AnimationEnum : Component
{
    public enum AnimationID
    {
        Idle = 0,
        ChopWood = 1,
        Barries = 2,
    }

    public AnimationID Current { get; private set; }

    internal static SceneObject Compose()
    {
        var test = new AnimationEnum();
        return Ui.Container(nameof(AnimationEnum), RectLayout.Fill(), DevUi.OperationButtons(RectLayout.Fill(),
            Enum.GetValues<AnimationID>().Select(id => (id.ToString(), (Action)(() => test.ChangeAnimation(id)))))).With(test);
    }

    public void ChangeAnimation(AnimationID animation)
    {
        // Current begins as Idle, the enum's zero value, so the call in OnStarted logs nothing
        // unless another animation was chosen before.
        if (animation == Current) return;
        Log.Info("Nueva animación: " + animation);
        Current = animation;
    }

    protected override void OnStarted() => ChangeAnimation(AnimationID.Idle);

    protected override void OnFrame()
    {
        if (Keys.WentDown(Key.Space)) ChangeAnimation(AnimationID.ChopWood);
    }
}
