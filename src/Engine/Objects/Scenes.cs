namespace Fernhallow.Engine;

/// <summary>All loaded scenes, with methods to load scenes and to find objects and components.</summary>
public static class Scenes
{
    private static readonly List<(string Name, Func<IReadOnlyList<Func<SceneObject>>> Parts)> _known = [];
    private static readonly List<Scene> _loaded = [];
    private static readonly List<SceneLoad> _loads = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _loaded.Clear();
        _loads.Clear();
        Permanent = new Scene("Permanent") { Awake = true };
        Active = null;
        SceneLoaded = null;
        ComposeBudget = TimeSpan.MaxValue;
    });

    /// <summary>Raised for every loaded scene, after its created and enabled hooks have run.</summary>
    public static event Action<Scene>? SceneLoaded;

    /// <summary>Scene that receives new root objects. Null only before the first scene is loaded.</summary>
    public static Scene? Active { get; set; }

    /// <summary>Scene for objects that survive the load of other scenes.</summary>
    public static Scene Permanent { get; private set; } = new("Permanent") { Awake = true };

    public static IReadOnlyList<Scene> Loaded => _loaded;

    /// <summary>
    /// Longest time per frame for creating the objects of a scene that is being loaded. Unlimited by default; a window sets a limit to keep
    /// its frame rate.
    /// </summary>
    public static TimeSpan ComposeBudget { get; set; } = TimeSpan.MaxValue;

    /// <summary>Registers a scene under a name. Its index is the order of registration.</summary>
    /// <param name="parts">Functions that create the root objects, one for each.</param>
    public static void Register(string name, params IReadOnlyList<Func<SceneObject>> parts) => Register(name, () => parts);

    /// <inheritdoc cref="Register(string, IReadOnlyList{Func{SceneObject}})"/>
    public static void Register(string name, Func<IReadOnlyList<Func<SceneObject>>> parts)
    {
        var at = _known.FindIndex(s => s.Name == name);
        if (at >= 0) _known[at] = (name, parts);
        else _known.Add((name, parts));
    }

    /// <summary>Chooses the registered scene with which the game starts.</summary>
    public static void SetStartScene(string name)
    {
        var at = _known.FindIndex(s => s.Name == name);
        if (at < 0) throw new ArgumentException($"There is no scene \"{name}\".", nameof(name));
        var scene = _known[at];
        _known.RemoveAt(at);
        _known.Insert(0, scene);
    }

    public static bool IsKnown(string name) => _known.Exists(s => s.Name == name);

    public static bool IsKnown(int index) => index >= 0 && index < _known.Count;

    public static string NameOf(int index) => _known[index].Name;

    /// <summary>Loads a scene that replaces all others except <see cref="Permanent"/>. Loading begins with the next frame.</summary>
    public static SceneLoad Load(string name) => Begin(name, additive: false, holdActivation: false);

    public static SceneLoad Load(int index) => Load(NameOf(index));

    /// <summary>Loads a scene in addition to the other ones.</summary>
    /// <param name="holdActivation">Keeps the scene inactive until <see cref="SceneLoad.AllowActivation"/> is set.</param>
    public static SceneLoad LoadAdditive(string name, bool holdActivation = false) => Begin(name, additive: true, holdActivation);

    /// <summary>
    /// Creates the objects of a scene in the background. The next load of this scene continues with them, even if some are missing.
    /// </summary>
    public static void Prepare(string name)
    {
        if (!_loads.Exists(l => l.Scene.Name == name)) Begin(name, additive: true, holdActivation: true).IsAhead = true;
    }

    /// <summary>Adds a new object to the active scene and activates it.</summary>
    public static SceneObject Add(SceneObject root)
    {
        var scene = Active ?? Permanent;
        if (root.Parent != null) throw new InvalidOperationException($"\"{root.Name}\" has a parent, so it can't be a root object.");
        scene.Insert(root);
        root.SetScene(scene);
        root.Refresh();
        return root;
    }

    /// <summary>
    /// Moves all root objects of one scene into another one and removes the empty scene. No hook runs and no routine stops.
    /// </summary>
    public static void Merge(Scene from, Scene into)
    {
        if (from == into) return;
        foreach (var root in from.Snapshot()) Move(root, into);
        _loaded.Remove(from);
        if (Active == from) Active = into;
    }

    public static void Unload(Scene scene)
    {
        foreach (var root in scene.Snapshot()) root.Destroy();
        _loaded.Remove(scene);
        if (Active == scene) Active = _loaded.Count > 0 ? _loaded[0] : null;
    }

    /// <summary>
    /// Returns the only component of a type, or null if there is none: <c>public static Harbour? Instance =>
    /// Scenes.The&lt;Harbour&gt;();</c> When a scene is activated, its components can be found before any <see cref="Component.OnCreated"/>
    /// runs. Disabled components are found, too, but destroyed ones are not. An index makes the call fast. If an <c>Instance</c> is only
    /// used while the component exists, declare it as never null, with <c>!</c>.
    /// </summary>
    public static T? The<T>() where T : class => ComponentRegistry<T>.First;

    /// <summary>
    /// Returns the component from <see cref="The{T}"/>. If there is none, creates it on a new object in the active scene, named like the
    /// type.
    /// </summary>
    public static T TheOrNew<T>() where T : Component, new()
    {
        if (The<T>() is { } there) return there;
        var made = new T();
        Add(new SceneObject(typeof(T).Name) { Components = { made } });
        return made;
    }

    /// <summary>Returns the first component of a type, in the order of the scenes and depth first.</summary>
    /// <param name="includeInactive">Whether inactive objects are searched, too.</param>
    public static T? Find<T>(bool includeInactive = false) where T : class
    {
        foreach (var scene in All())
        {
            foreach (var root in scene.Roots)
            {
                if (First<T>(root, includeInactive) is { } found) return found;
            }
        }
        return null;
    }

    public static IReadOnlyList<T> FindAll<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var scene in All())
        {
            foreach (var root in scene.Roots) SceneObject.Collect(root, found, includeInactive);
        }
        return found;
    }

    /// <summary>Returns the first object with this name, or null.</summary>
    public static SceneObject? Find(string name, bool includeInactive = false)
    {
        foreach (var scene in All())
        {
            foreach (var root in scene.Roots)
            {
                if (Named(root, name, includeInactive) is { } found) return found;
            }
        }
        return null;
    }

    internal static void Move(SceneObject root, Scene scene)
    {
        if (root.Scene == scene || root.Destroyed) return;
        root.Scene?.Drop(root);
        scene.Insert(root);
        root.SetScene(scene);
        if (root.ActiveInScene != (root.Active && scene.Awake)) root.Refresh();
    }

    internal static void RunLoads()
    {
        for (var i = 0; i < _loads.Count; i++)
        {
            var load = _loads[i];
            load.Compose(ComposeBudget);
            if (!load.Ready || !load.AllowActivation) continue;
            _loads.RemoveAt(i--);
            Activate(load);
        }
    }

    internal static IEnumerable<Scene> All()
    {
        for (var i = 0; i < _loaded.Count; i++) yield return _loaded[i];
        yield return Permanent;
    }

    internal static void DestroyEverything()
    {
        foreach (var scene in All().ToArray())
        {
            foreach (var root in scene.Snapshot()) root.Destroy();
        }
        foreach (var load in _loads)
        {
            foreach (var root in load.Scene.Snapshot()) root.Destroy();
        }
        LifeCycle.RunDestruction();
    }

    private static SceneLoad Begin(string name, bool additive, bool holdActivation)
    {
        var at = _known.FindIndex(s => s.Name == name);
        if (at < 0) throw new ArgumentException($"There is no scene \"{name}\".", nameof(name));
        if (_loads.Find(l => l.IsAhead && l.Scene.Name == name) is { } ahead)
        {
            (ahead.IsAhead, ahead.Additive, ahead.AllowActivation) = (false, additive, !holdActivation);
            return ahead;
        }
        var load = new SceneLoad(name, _known[at].Parts(), additive) { AllowActivation = !holdActivation };
        _loads.Add(load);
        return load;
    }

    private static void Activate(SceneLoad load)
    {
        if (!load.Additive)
        {
            foreach (var old in _loaded.ToArray())
            {
                foreach (var root in old.Snapshot()) root.Destroy();
            }
            _loaded.Clear();
            LifeCycle.RunDestruction();
            Active = load.Scene;
            Time.OnSceneChanged();
        }
        _loaded.Add(load.Scene);
        Active ??= load.Scene;
        load.Scene.Awake = true;
        LifeCycle.Wake(load.Scene.Snapshot());
        SceneLoaded.Raise(load.Scene);
        load.IsDone = true;
    }

    private static T? First<T>(SceneObject at, bool includeInactive) where T : class
    {
        if (!includeInactive && !at.Active) return null;
        if (at.Get<T>() is { } found) return found;
        foreach (var child in at.Children)
        {
            if (First<T>(child, includeInactive) is { } below) return below;
        }
        return null;
    }

    private static SceneObject? Named(SceneObject at, string name, bool includeInactive)
    {
        if (!includeInactive && !at.Active) return null;
        if (at.Name == name) return at;
        foreach (var child in at.Children)
        {
            if (Named(child, name, includeInactive) is { } below) return below;
        }
        return null;
    }
}
