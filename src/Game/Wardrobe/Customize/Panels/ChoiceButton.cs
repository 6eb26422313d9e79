namespace Fernhallow.Wardrobe;

/// <summary>One of several things of which one is chosen; that one has an outline.</summary>
public abstract class ChoiceButton : Component
{
    public required SceneObject _Outline { get; init; }

    public virtual void EnableOutline(bool enable) => _Outline.Active = enable;

    /// <summary>Moves the outline.</summary>
    /// <returns>False when the pressed one has it already.</returns>
    internal static bool Choose<T>(ref T? current, T pressed) where T : ChoiceButton
    {
        if (pressed == current) return false;
        Mark(ref current, pressed);
        return true;
    }

    /// <summary>Shows which one it is, or none.</summary>
    internal static void Mark<T>(ref T? current, T? chosen) where T : ChoiceButton
    {
        current?.EnableOutline(false);
        current = chosen;
        current?.EnableOutline(true);
    }
}
