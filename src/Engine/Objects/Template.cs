namespace Fernhallow.Engine;

/// <summary>
/// Named description from which equal objects can be created. The <see cref="Original"/> never becomes active, but its properties can be
/// read and its methods called.
/// </summary>
public sealed class Template(string path, Func<SceneObject> compose)
{
    private static readonly List<Template> _composed = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        foreach (var template in _composed) template._original = null;
        _composed.Clear();
    });

    private SceneObject? _original;

    /// <summary>Path under which <see cref="Resources"/> returns the template.</summary>
    public string Path { get; } = path;

    public string Name => Original.Name;

    public SceneObject Original
    {
        get
        {
            if (_original != null) return _original;
            _composed.Add(this);
            return _original = compose();
        }
    }

    public T? Get<T>() where T : class => Original.Get<T>();

    /// <summary>Creates an object, adds "(Clone)" to its name and activates it.</summary>
    /// <param name="parent">Parent of the new object. Null makes it a root object of the active scene.</param>
    /// <param name="configure">Runs before the object becomes active.</param>
    public SceneObject Instantiate(SceneObject? parent = null, Action<SceneObject>? configure = null)
    {
        var made = compose();
        made.Name += "(Clone)";
        configure?.Invoke(made);
        if (parent != null) made.SetParent(parent, keepWorld: false);
        else Scenes.Add(made);
        return made;
    }

    /// <summary>Creates an object at a position in the world.</summary>
    public SceneObject Instantiate(Vector2 position, float angle = 0, SceneObject? parent = null, Action<SceneObject>? configure = null)
    {
        var made = Instantiate(parent, made =>
        {
            made.Transform.Position = parent == null ? position : parent.Transform.ToLocal(position);
            made.Transform.Angle = angle;
            configure?.Invoke(made);
        });
        // The position is set again, because the position of the anchors was unknown until the object had its parent.
        if (made.Transform.IsRect) made.Transform.WorldPosition = position;
        return made;
    }

    public override string ToString() => Path;
}
