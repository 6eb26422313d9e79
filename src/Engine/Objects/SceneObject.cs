namespace Fernhallow.Engine;

/// <summary>
/// A named thing with a place, components and children. Made with <c>new</c> it sleeps; it wakes up through
/// <see cref="Scenes.Add"/>, a parent that is in a scene, or <see cref="Template.Instantiate"/>.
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

    /// <summary>A number that no other object of this process has.</summary>
    public int Id { get; } = Interlocked.Increment(ref _lastId);

    public string Name { get; set; }

    public Transform Transform { get; }

    public ComponentList Components { get; }

    public ChildList Children { get; }

    /// <summary>Short for the transform's local position.</summary>
    public Vector2 Position { get => Transform.Position; set => Transform.Position = value; }

    /// <summary>Makes the object a rectangle of the UI and lays it out in its parent.</summary>
    public RectLayout Rect { get => Transform.Rect; set => Transform.Rect = value; }

    public SceneObject? Parent { get; private set; }

    public Scene? Scene { get; internal set; }

    public bool Destroyed { get; internal set; }

    /// <summary>Its own switch; a parent that is off keeps it asleep all the same.</summary>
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

    /// <summary>In a scene, and itself and all parents switched on.</summary>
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

    /// <summary>Hangs the object under a parent, or makes it a root object of its scene.</summary>
    /// <param name="keepWorld">Keeps the place in the world instead of the place relative to the parent.</param>
    public void SetParent(SceneObject? parent, bool keepWorld)
    {
        if (Destroyed || parent == Parent) return;
        if (parent is { Destroyed: true }) throw new InvalidOperationException($"\"{parent.Name}\" is destroyed and takes no child.");
        for (var above = parent; above != null; above = above.Parent)
        {
            if (above == this) throw new InvalidOperationException($"\"{Name}\" can't hang under its own child.");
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
        Layouts.MarkDirty(before); // it never slept, so nothing else tells its rows and columns
        Layouts.MarkDirty(this);
    }

    /// <summary>Adds a component; the author sets its properties before it wakes up.</summary>
    public T Add<T>(Action<T>? configure = null) where T : Component, new()
    {
        var component = new T();
        configure?.Invoke(component);
        Components.Add(component);
        return component;
    }

    /// <summary>The first living component of a type, an interface included.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in Components)
        {
            if (component is T found && (!component.Destroyed || Destroyed)) return found;
        }
        return null;
    }

    /// <summary>The first of a type on this object or the nearest parent that has one.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var at = this; at != null; at = at.Parent)
        {
            if (at.Get<T>() is { } found) return found;
        }
        return null;
    }

    /// <summary>All of a type on this object and below it, depth first.</summary>
    public IReadOnlyList<T> GetBelow<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        Collect(this, found, includeInactive);
        return found;
    }

    /// <summary>The child with this name, or with this path ("Panel/Close").</summary>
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

    /// <summary>Takes one component away, as if its object were destroyed.</summary>
    public void Remove(Component component) => LifeCycle.Destroy(component);

    /// <summary>Moves the object's root to the permanent scene, which no scene load destroys.</summary>
    public void KeepAcrossScenes()
    {
        var root = this;
        while (root.Parent != null) root = root.Parent;
        Scenes.Move(root, Scenes.Permanent);
    }

    /// <summary>From this call on the object counts as absent everywhere; its last hooks run before the frame is drawn.</summary>
    /// <param name="after">Scaled seconds to wait first.</param>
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

    /// <summary>Wakes or puts to sleep what the last change of a switch, parent or scene reaches.</summary>
    internal void Refresh()
    {
        var active = _active && !Destroyed && Scene is { Awake: true } && (Parent == null || Parent.ActiveInScene);
        if (active == ActiveInScene) return;
        if (active) LifeCycle.Wake(this);
        else LifeCycle.Sleep(this);
        Layouts.MarkDirty(this);
    }
}
