namespace Fernhallow.Engine;

/// <summary>
/// Named object with a <see cref="Transform"/>, components and children. A new object is inactive. It becomes active when it is added to a
/// scene with <see cref="Scenes.Add"/>, gets a parent in a scene, or was created by
/// <see cref="Template.Instantiate(SceneObject, Action{SceneObject})"/>.
/// </summary>
public sealed class SceneObject
{
    private static int _lastId;

    private bool _active = true;

    public SceneObject(string name)
    {
        Name = name;
        Transform = new Transform(this);
        Components = new ComponentList(this);
        Children = new ChildList(this);
    }

    /// <summary>Number that no other object of this process has.</summary>
    public int Id { get; } = Interlocked.Increment(ref _lastId);

    public string Name { get; set; }

    public Transform Transform { get; }

    public ComponentList Components { get; }

    public ChildList Children { get; }

    /// <summary>Position relative to the parent; the same as <see cref="Transform.Position"/>.</summary>
    public Vector2 Position { get => Transform.Position; set => Transform.Position = value; }

    /// <summary>Layout in the parent. Setting it makes the object a rectangle of the UI.</summary>
    public RectLayout Rect { get => Transform.Rect; set => Transform.Rect = value; }

    public SceneObject? Parent { get; private set; }

    public Scene? Scene { get; internal set; }

    public bool Destroyed { get; internal set; }

    /// <summary>
    /// Whether the object itself is switched on. An object that is switched on is still inactive while one of its parents is switched off.
    /// </summary>
    public bool Active
    {
        get => _active;
        set
        {
            if (_active == value) return;
            _active = value;
            Refresh();
        }
    }

    /// <summary>Whether the object is in a scene, and it and all its parents are switched on.</summary>
    public bool ActiveInScene { get => field && !Destroyed; internal set; }

    public int SiblingIndex
    {
        get => Parent?.Children.IndexOf(this) ?? Scene?.Roots.IndexOf(this) ?? 0;
        set
        {
            if (Parent != null) Parent.Children.Move(this, value);
            else Scene?.Move(this, value);
            Layouts.MarkDirty(this);
        }
    }

    /// <summary>Moves the object to another parent. Without a parent, it becomes a root object of its scene.</summary>
    /// <param name="keepWorld">True keeps the position in the world, false the position relative to the parent.</param>
    public void SetParent(SceneObject? parent, bool keepWorld)
    {
        if (Destroyed || parent == Parent) return;
        if (parent is { Destroyed: true }) throw new InvalidOperationException($"\"{parent.Name}\" is destroyed, so it can't get a child.");
        for (var above = parent; above != null; above = above.Parent)
        {
            if (above == this) throw new InvalidOperationException($"\"{Name}\" can't be a child of itself or of an object below it.");
        }
        var world = keepWorld ? Transform.Placement : default;
        var scene = Parent?.Scene ?? Scene;
        var (before, wasActive) = (Parent, ActiveInScene);
        if (Parent != null) Parent.Children.Drop(this);
        else Scene?.Drop(this);
        Parent = parent;
        if (parent != null)
        {
            parent.Children.Insert(this);
            scene = parent.Scene;
        }
        else
        {
            scene?.Insert(this);
        }
        SetScene(scene);
        Transform.MarkDirty();
        if (keepWorld) Transform.Placement = world;
        if (ActiveInScene) SortingGroup.UpdateDrawListsBelow(this);
        Refresh();
        if (!wasActive || !ActiveInScene) return;
        Layouts.MarkDirty(before); // Refresh marks the layouts only if it activates or deactivates the object
        Layouts.MarkDirty(this);
    }

    /// <summary>Adds a new component. Its properties can be set in <paramref name="configure"/>, before any hook runs.</summary>
    public T Add<T>(Action<T>? configure = null) where T : Component, new()
    {
        var component = new T();
        configure?.Invoke(component);
        Components.Add(component);
        return component;
    }

    /// <summary>Returns the first component of a type or interface that was not destroyed, or null.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in Components)
        {
            if (component is T found && (!component.Destroyed || Destroyed)) return found;
        }
        return null;
    }

    /// <summary>Returns the first component of a type on this object or on the nearest parent that has one.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var at = this; at != null; at = at.Parent)
        {
            if (at.Get<T>() is { } found) return found;
        }
        return null;
    }

    /// <summary>Returns all components of a type on this object and its descendants, depth first.</summary>
    public IReadOnlyList<T> GetBelow<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        Collect(this, found, includeInactive);
        return found;
    }

    /// <summary>Returns the child with a name, or the descendant with a path such as "Panel/Close". Null if there is none.</summary>
    public SceneObject? Child(string path)
    {
        var at = this;
        foreach (var name in path.Split('/'))
        {
            SceneObject? next = null;
            foreach (var child in at.Children)
            {
                if (child.Name != name) continue;
                next = child;
                break;
            }
            if (next == null) return null;
            at = next;
        }
        return at;
    }

    /// <summary>Destroys one component, as if its object were destroyed.</summary>
    public void Remove(Component component) => LifeCycle.Destroy(component);

    /// <summary>Moves the object's root to <see cref="Scenes.Permanent"/>, which no scene load destroys.</summary>
    public void KeepAcrossScenes()
    {
        var root = this;
        while (root.Parent != null) root = root.Parent;
        Scenes.Move(root, Scenes.Permanent);
    }

    /// <summary>Destroys the object. It counts as absent from this call on; its last hooks run before the frame is drawn.</summary>
    /// <param name="after">Delay in scaled seconds.</param>
    public void Destroy(float after = 0)
    {
        if (after > 0) LifeCycle.DestroyLater(this, after);
        else LifeCycle.Destroy(this);
    }

    public override string ToString() => Name;

    internal static void Collect<T>(SceneObject at, List<T> found, bool includeInactive) where T : class
    {
        if (at.Destroyed || (!includeInactive && !at.Active)) return;
        foreach (var component in at.Components)
        {
            if (component is T match && !component.Destroyed) found.Add(match);
        }
        foreach (var child in at.Children) Collect(child, found, includeInactive);
    }

    internal void SetScene(Scene? scene)
    {
        if (Scene == scene) return;
        Scene = scene;
        foreach (var child in Children) child.SetScene(scene);
    }

    /// <summary>
    /// Activates or deactivates the object and its descendants after a change of <see cref="Active"/>, the parent or the scene.
    /// </summary>
    internal void Refresh()
    {
        var active = _active && !Destroyed && Scene is { Awake: true } && (Parent == null || Parent.ActiveInScene);
        if (active == ActiveInScene) return;
        if (active) LifeCycle.Wake(this);
        else LifeCycle.Sleep(this);
        Layouts.MarkDirty(this);
    }
}
