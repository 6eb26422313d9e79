namespace Fernhallow.Engine;

/// <summary>
/// Lets the player use the UI without a mouse. Tab and the arrows up and down move the focus to the next control that can be used now.
/// Enter or Space activates the focused control. If only one control can be used, it needs no focus.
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
        if (TextEntry.WantsText) return key is Key.Enter or Key.Space; // the text field uses these two itself
        var focused = IsVisible && EventSystem.Selected?.Get<Control>() is { IsReachable: true } selected ? selected : null;
        switch (key)
        {
            case Key.Enter or Key.Space when (focused ?? FindOnlyStop()) is { } control:
                if (!Touches.IsLockedOut()) control.Use();
                return true;
            case Key.Up or Key.Down when focused != null:
                Move(key == Key.Up ? -1 : 1);
                return true;
            case Key.Left or Key.Right when focused is Slider slider:
                slider.Nudge(key == Key.Left ? -1 : 1);
                return true;
            default:
                return false;
        }
    }

    private static void Move(int by)
    {
        var stops = FindStops();
        if (stops.Count == 0) return;
        var at = EventSystem.Selected is { } selected ? stops.IndexOf(selected) : -1;
        var next = stops[at < 0 ? (by > 0 ? 0 : stops.Count - 1) : (at + by + stops.Count) % stops.Count];
        IsVisible = true;
        EventSystem.Selected = next;
        next.GetAbove<ScrollView>()?.ScrollIntoView(next);
    }

    private static Control? FindOnlyStop() => FindStops() is [var only] ? only.Get<Control>() : null;

    private static List<SceneObject> FindStops()
    {
        var stops = new List<SceneObject>();
        foreach (var canvas in Canvas.Roots.ToArray()) Gather(canvas.Owner, stops);
        return stops;
    }

    private static void Gather(SceneObject sceneObject, List<SceneObject> stops)
    {
        if (!sceneObject.Active) return;
        if (sceneObject.Get<Control>() is { TakesFocus: true } control && (control.IsReachable || IsScrolledAway(control)))
            stops.Add(sceneObject);
        foreach (var child in sceneObject.Children) Gather(child, stops);
    }

    /// <summary>Whether the control can be used as soon as its list is scrolled there.</summary>
    private static bool IsScrolledAway(Control control)
    {
        if (!control.Running || !control.IsInteractable || control.Owner.GetAbove<ScrollView>() is not { Running: true } list) return false;
        var view = list.Owner.Transform;
        return !view.Bounds.Contains(view.FromScreen(control.Owner.Transform.Aim)) && EventSystem.IsInFront(list.Owner, view.Aim);
    }
}
