/*
 * Takes components from registration through creation, enabling and start to destruction, and logs
 * an exception from a hook so that the other hooks still run. Waking or putting to sleep an object
 * first updates ActiveInScene for its whole branch; UpdateEnabled then compares each component's
 * wanted state with IsOn. Work that must wait is kept in static lists: UpdateEnabled queues
 * components for RunStarts, and the Destroy methods queue objects and components for
 * RunDestruction.
 */
namespace Fernhallow.Engine;

/// <summary>Calls the hooks of components in a fixed order.</summary>
internal static class LifeCycle
{
    private static readonly List<Component> _starting = [];
    private static readonly List<(SceneObject Target, double At)> _delayedDestructions = [];
    private static readonly List<SceneObject> _doomedObjects = [];
    private static readonly List<Component> _doomedComponents = [];

    internal static readonly HookList FrameHooks = new(static c => c.CallFrame());
    internal static readonly HookList LateFrameHooks = new(static c => c.CallLateFrame());
    internal static readonly HookList FixedHooks = new(static c => c.CallFixedStep());

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _starting.Clear();
        _delayedDestructions.Clear();
        _doomedObjects.Clear();
        _doomedComponents.Clear();
        FrameHooks.Clear();
        LateFrameHooks.Clear();
        FixedHooks.Clear();
    });

    internal static void Wake(SceneObject root) => Wake([root]);

    /// <summary>
    /// Activates several root objects in one step: <see cref="Component.OnCreated"/> runs for all components before
    /// <see cref="Component.OnEnabled"/> runs for the first one.
    /// </summary>
    internal static void Wake(IReadOnlyList<SceneObject> roots)
    {
        // The components are collected before any hook runs. A component that a hook adds to a
        // marked object is not in this list; ComponentList.Add wakes it separately.
        var components = new List<Component>();
        foreach (var root in roots) Mark(root, components);
        foreach (var component in components) Enter(component);
        foreach (var component in components) Create(component);
        foreach (var component in components) UpdateEnabled(component);
    }

    internal static void Wake(Component component)
    {
        Enter(component);
        Create(component);
        UpdateEnabled(component);
    }

    internal static void Sleep(SceneObject sceneObject)
    {
        var all = new List<SceneObject>();
        Unmark(sceneObject, all);
        foreach (var deactivated in all)
        {
            // The loop uses an index because a hook may add or remove components.
            for (var i = 0; i < deactivated.Components.Count; i++)
            {
                var component = deactivated.Components[i];
                // Routines are stopped even for a disabled component, because Run requires an
                // active object but not an enabled component.
                component.StopRoutines();
                UpdateEnabled(component);
            }
        }
    }

    /// <summary>
    /// Calls <see cref="Component.OnEnabled"/> or <see cref="Component.OnDisabled"/> if the component's state has changed.
    /// </summary>
    internal static void UpdateEnabled(Component component)
    {
        var on = component.Enabled && !component.Destroyed && component.WasCreated && component.Owner.ActiveInScene;
        if (on == component.IsOn) return;
        // The new state is stored before the hooks run. If OnEnabled sets Enabled to false, the
        // nested call sees IsOn as true and calls OnDisabled at once.
        component.IsOn = on;
        if (on)
        {
            // AwaitsStart prevents a second entry when the component is disabled and enabled again
            // before RunStarts.
            if (!component.WasStarted && !component.AwaitsStart)
            {
                component.AwaitsStart = true;
                _starting.Add(component);
            }
            // HookList.Add ignores a type that doesn't override the hook, and HookList.Run skips
            // components until WasStarted is set, so they can be listed before their start.
            FrameHooks.Add(component, Hooks.Frame);
            LateFrameHooks.Add(component, Hooks.LateFrame);
            FixedHooks.Add(component, Hooks.FixedStep);
            component.IsEnabling = true;
            // Guard doesn't pass on the hook's exception, so IsEnabling is reset even if OnEnabled
            // fails.
            Guard(component, static c => c.CallEnabled());
            component.IsEnabling = false;
        }
        else
        {
            FrameHooks.Remove(component, Hooks.Frame);
            LateFrameHooks.Remove(component, Hooks.LateFrame);
            FixedHooks.Remove(component, Hooks.FixedStep);
            component.EndSubscriptions(all: false);
            Guard(component, static c => c.CallDisabled());
        }
    }

    internal static void RunStarts()
    {
        // OnStarted may add new components, which then start in the same frame.
        for (var i = 0; i < _starting.Count; i++)
        {
            var component = _starting[i];
            // Cleared before the check, so that a component that was disabled while waiting is
            // queued again when it is next enabled.
            component.AwaitsStart = false;
            if (!component.IsOn || component.WasStarted || component.Destroyed) continue;
            component.WasStarted = true;
            Guard(component, static c => c.CallStarted());
        }
        _starting.Clear();
    }

    internal static void DestroyLater(SceneObject sceneObject, float after) =>
    _delayedDestructions.Add((sceneObject, Time.Seconds + after));

    internal static void Destroy(SceneObject sceneObject)
    {
        if (sceneObject.Destroyed) return;
        if (sceneObject.Parent != null) sceneObject.Parent.Children.Drop(sceneObject);
        else sceneObject.Scene?.Drop(sceneObject);
        Layouts.MarkDirty(sceneObject.Parent);
        Doom(sceneObject);
    }

    /// <summary>
    /// Only marks and queues the component. It stays in its object's list until RunDestruction has
    /// called its last hooks, while Get already skips it.
    /// </summary>
    internal static void Destroy(Component component)
    {
        if (component.Destroyed || !component.HasOwner) return;
        component.Destroyed = true;
        component.StopRoutines();
        _doomedComponents.Add(component);
    }

    /// <summary>Calls the last hooks of all objects and components that were destroyed in this frame.</summary>
    internal static void RunDestruction()
    {
        // The loop runs backwards, so RemoveAt shifts only entries that were already checked.
        for (var i = _delayedDestructions.Count - 1; i >= 0; i--)
        {
            // The tolerance absorbs rounding: an entry due at 12.5 is handled at 12.4999995,
            // because 12.5 is not above 12.5000005.
            if (_delayedDestructions[i].At > Time.Seconds + 1e-6) continue;
            var sceneObject = _delayedDestructions[i].Target;
            _delayedDestructions.RemoveAt(i);
            Destroy(sceneObject);
        }
        // These hooks may destroy more objects, so the loop runs until none are left.
        while (_doomedObjects.Count > 0 || _doomedComponents.Count > 0)
        {
            // The batch is copied and the lists are emptied first, so whatever the hooks destroy
            // goes into the next pass. Within a batch, all OnDisabled calls come before the first
            // OnDestroyed.
            var sceneObjects = _doomedObjects.ToArray();
            var components = _doomedComponents.ToArray();
            _doomedObjects.Clear();
            _doomedComponents.Clear();
            foreach (var sceneObject in sceneObjects) sceneObject.ActiveInScene = false;
            foreach (var sceneObject in sceneObjects)
            {
                for (var i = 0; i < sceneObject.Components.Count; i++) UpdateEnabled(sceneObject.Components[i]);
            }
            foreach (var component in components) UpdateEnabled(component);
            foreach (var sceneObject in sceneObjects)
            {
                for (var i = 0; i < sceneObject.Components.Count; i++) End(sceneObject.Components[i]);
            }
            foreach (var component in components)
            {
                End(component);
                component.Owner.Components.Drop(component);
            }
        }
    }

    internal static void Guard(Component component, Action<Component> hook)
    {
        try
        {
            hook(component);
        }
        catch (Exception exception)
        {
            Log.Failure(component, exception);
        }
    }

    private static void Create(Component component)
    {
        // Checked again here because the OnCreated of an earlier component may have destroyed or
        // deactivated this one's object. WasCreated then stays false, and a later Wake can still
        // create the component.
        if (component.WasCreated || component.Destroyed || !component.Owner.ActiveInScene) return;
        component.WasCreated = true;
        Guard(component, static c => c.CallCreated());
    }

    private static void Enter(Component component)
    {
        // Sleep doesn't unregister components, so one that wakes again is already registered and
        // must not be added twice.
        if (component.IsRegistered || component.Destroyed) return;
        component.IsRegistered = true;
        ComponentRegistry.Register(component);
    }

    private static void End(Component component)
    {
        component.EndSubscriptions(all: true);
        if (component.IsRegistered) ComponentRegistry.Unregister(component);
        component.IsRegistered = false;
        // A component that was destroyed shortly before its object is reached through both lists.
        // Clearing WasCreated before the hook makes the second End skip OnDestroyed.
        if (!component.WasCreated) return;
        component.WasCreated = false;
        Guard(component, static c => c.CallDestroyed());
    }

    /// <summary>
    /// Marks the whole branch as destroyed at once but leaves the hooks to RunDestruction. A parent
    /// is queued before its children, so its hooks come first within each phase.
    /// </summary>
    private static void Doom(SceneObject sceneObject)
    {
        sceneObject.Destroyed = true;
        _doomedObjects.Add(sceneObject);
        foreach (var component in sceneObject.Components)
        {
            component.Destroyed = true;
            component.StopRoutines();
        }
        foreach (var child in sceneObject.Children) Doom(child);
        sceneObject.Children.Clear();
    }

    private static void Mark(SceneObject sceneObject, List<Component> components)
    {
        // Stops at an object that is switched off, so everything below it stays inactive, too: if
        // A is on, its child B off and B's child C on, only A is marked.
        if (sceneObject.ActiveInScene || !sceneObject.Active || sceneObject.Destroyed) return;
        sceneObject.ActiveInScene = true;
        foreach (var component in sceneObject.Components) components.Add(component);
        foreach (var child in sceneObject.Children) Mark(child, components);
    }

    private static void Unmark(SceneObject sceneObject, List<SceneObject> all)
    {
        // Nothing below an inactive object is active, so the walk can end here.
        if (!sceneObject.ActiveInScene) return;
        sceneObject.ActiveInScene = false;
        all.Add(sceneObject);
        foreach (var child in sceneObject.Children) Unmark(child, all);
    }
}
