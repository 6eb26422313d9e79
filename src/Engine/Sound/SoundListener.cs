namespace Fernhallow.Engine;

/// <summary>The ears of the world, usually on the camera. Without one, sounds in the world are as loud as near ones.</summary>
public sealed class SoundListener : Component
{
    private static readonly ResetAtRestart _reset = new(static () => Current = null);

    public static SoundListener? Current { get; private set; }

    protected override void OnEnabled() => Current = this;

    protected override void OnDisabled()
    {
        if (Current == this) Current = null;
    }
}
