namespace Fernhallow.Engine;

/// <summary>
/// Lets the player use the UI without a mouse. Tab moves the focus to the next control that can be used now, and Enter or Space activates
/// the focused control.
/// </summary>
internal static class FocusKeys
{
    private static readonly ResetAtRestart _reset = new(() => IsVisible = false);

    /// <summary>Whether the focused control is highlighted. True from the first Tab until the next touch.</summary>
    internal static bool IsVisible { get; set; }

    /// <returns>Whether the focus has used the key, so that no other code may react to it.</returns>
    internal static bool Press(Key key)
    {
        if (!EventSystem.Enabled) return false;
        if (key == Key.Tab)
        {
            Move(Keys.IsHeld(Key.Shift) ? -1 : 1);
            return true;
        }
        if (!IsVisible || TextEntry.WantsText || EventSystem.Selected?.Get<Control>() is not { IsReachable: true } control) return false;
        if (key is Key.Enter or Key.Space) control.Use();
        else if (key is Key.Left or Key.Right && control is Slider slider) slider.Nudge(key == Key.Left ? -1 : 1);
        else return false;
        return true;
    }

    private static void Move(int by)
    {
        var stops = new List<SceneObject>();
        foreach (var canvas in Canvas.Roots.ToArray()) Gather(canvas.Owner, stops);
        if (stops.Count == 0) return;
        var at = EventSystem.Selected is { } selected ? stops.IndexOf(selected) : -1;
        IsVisible = true;
        EventSystem.Selected = stops[at < 0 ? (by > 0 ? 0 : stops.Count - 1) : (at + by + stops.Count) % stops.Count];
    }

    private static void Gather(SceneObject sceneObject, List<SceneObject> stops)
    {
        if (!sceneObject.Active) return;
        if (sceneObject.Get<Control>() is { IsReachable: true }) stops.Add(sceneObject);
        foreach (var child in sceneObject.Children) Gather(child, stops);
    }
}
