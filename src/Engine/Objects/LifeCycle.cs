namespace Fernhallow.Engine;

/// <summary>Runs the hooks of components in their promised order.</summary>
internal static class LifeCycle
{
    private static readonly List<Component> _starting = [];
    private static readonly List<(SceneObject Thing, double At)> _delayedDestructions = [];
    private static readonly List<SceneObject> _doomed = [];
    private static readonly List<Component> _doomedParts = [];

    internal static readonly HookList FrameHooks = new(static c => c.CallFrame());
    internal static readonly HookList LateFrameHooks = new(static c => c.CallLateFrame());
    internal static readonly HookList FixedHooks = new(static c => c.CallFixedStep());

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _starting.Clear();
        _delayedDestructions.Clear();
        _doomed.Clear();
        _doomedParts.Clear();
        FrameHooks.Clear();
        LateFrameHooks.Clear();
        FixedHooks.Clear();
    });

    internal static void Wake(SceneObject root) => Wake([root]);

    /// <summary>Wakes several root objects as one step: all created hooks, then all enabled ones.</summary>
    internal static void Wake(IReadOnlyList<SceneObject> roots)
    {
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
        foreach (var sleeper in all)
        {
            // By index: a hook may add or take away components.
            for (var i = 0; i < sleeper.Components.Count; i++)
            {
                var component = sleeper.Components[i];
                component.StopRoutines();
                UpdateEnabled(component);
            }
        }
    }

    /// <summary>Brings the enabled and disabled hooks in line with the component's present state.</summary>
    internal static void UpdateEnabled(Component component)
    {
        var on = component.Enabled && !component.Destroyed && component.WasCreated && component.Owner.ActiveInScene;
        if (on == component.IsOn) return;
        component.IsOn = on;
        if (on)
        {
            if (!component.WasStarted && !component.AwaitsStart)
            {
                component.AwaitsStart = true;
                _starting.Add(component);
            }
            FrameHooks.Add(component, Hooks.Frame);
            LateFrameHooks.Add(component, Hooks.LateFrame);
            FixedHooks.Add(component, Hooks.FixedStep);
            component.IsEnabling = true;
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
        // A started hook may bring new components; they start in the same frame.
        for (var i = 0; i < _starting.Count; i++)
        {
            var component = _starting[i];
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

    internal static void Destroy(Component component)
    {
        if (component.Destroyed || !component.HasOwner) return;
        component.Destroyed = true;
        component.StopRoutines();
        _doomedParts.Add(component);
    }

    /// <summary>Runs the last hooks of everything destroyed in this frame.</summary>
    internal static void RunDestruction()
    {
        for (var i = _delayedDestructions.Count - 1; i >= 0; i--)
        {
            if (_delayedDestructions[i].At > Time.Seconds + 1e-6) continue;
            var thing = _delayedDestructions[i].Thing;
            _delayedDestructions.RemoveAt(i);
            Destroy(thing);
        }
        // The hooks may destroy more: go on until nothing is left.
        while (_doomed.Count > 0 || _doomedParts.Count > 0)
        {
            var things = _doomed.ToArray();
            var parts = _doomedParts.ToArray();
            _doomed.Clear();
            _doomedParts.Clear();
            foreach (var thing in things) thing.ActiveInScene = false;
            foreach (var thing in things)
            {
                for (var i = 0; i < thing.Components.Count; i++) UpdateEnabled(thing.Components[i]);
            }
            foreach (var part in parts) UpdateEnabled(part);
            foreach (var thing in things)
            {
                for (var i = 0; i < thing.Components.Count; i++) End(thing.Components[i]);
            }
            foreach (var part in parts)
            {
                End(part);
                part.Owner.Components.Drop(part);
            }
        }
    }

    internal static void Guard(Component component, Action<Component> hook)
    {
        try
        {
            hook(component);
        }
        catch (Exception fault)
        {
            Log.Failure(component, fault);
        }
    }

    private static void Create(Component component)
    {
        if (component.WasCreated || component.Destroyed || !component.Owner.ActiveInScene) return;
        component.WasCreated = true;
        Guard(component, static c => c.CallCreated());
    }

    private static void Enter(Component component)
    {
        if (component.IsRegistered || component.Destroyed) return;
        component.IsRegistered = true;
        ComponentRegistry.Register(component);
    }

    private static void End(Component component)
    {
        component.EndSubscriptions(all: true);
        if (component.IsRegistered) ComponentRegistry.Unregister(component);
        component.IsRegistered = false;
        if (!component.WasCreated) return;
        component.WasCreated = false;
        Guard(component, static c => c.CallDestroyed());
    }

    private static void Doom(SceneObject sceneObject)
    {
        sceneObject.Destroyed = true;
        _doomed.Add(sceneObject);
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
        if (sceneObject.ActiveInScene || !sceneObject.Active || sceneObject.Destroyed) return;
        sceneObject.ActiveInScene = true;
        foreach (var component in sceneObject.Components) components.Add(component);
        foreach (var child in sceneObject.Children) Mark(child, components);
    }

    private static void Unmark(SceneObject sceneObject, List<SceneObject> all)
    {
        if (!sceneObject.ActiveInScene) return;
        sceneObject.ActiveInScene = false;
        all.Add(sceneObject);
        foreach (var child in sceneObject.Children) Unmark(child, all);
    }
}
