namespace Fernhallow.Engine;

/// <summary>A named object that can be made again and again. Its <see cref="Original"/> sleeps for ever, but can be read and
/// called.</summary>
public sealed class Template(string path, Func<SceneObject> compose)
{
    private static readonly List<Template> _composed = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        foreach (var template in _composed) template._original = null;
        _composed.Clear();
    });

    private SceneObject? _original;

    /// <summary>The path under which <see cref="Resources"/> finds it.</summary>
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

    /// <summary>Makes a new object, named like the template with "(Clone)" behind, and wakes it.</summary>
    /// <param name="parent">Its parent, or none for a root object of the active scene.</param>
    /// <param name="configure">Runs before the object wakes up.</param>
    public SceneObject Instantiate(SceneObject? parent = null, Action<SceneObject>? configure = null)
    {
        var made = compose();
        made.Name += "(Clone)";
        configure?.Invoke(made);
        if (parent != null) made.SetParent(parent, keepWorld: false);
        else Scenes.Add(made);
        return made;
    }

    /// <summary>Makes a new object at a place in the world.</summary>
    public SceneObject Instantiate(Vector2 position, float angle = 0, SceneObject? parent = null, Action<SceneObject>? configure = null)
    {
        var made = Instantiate(parent, made =>
        {
            made.Transform.Position = parent == null ? position : parent.Transform.ToLocal(position);
            made.Transform.Angle = angle;
            configure?.Invoke(made);
        });
        if (made.Transform.IsRect) made.Transform.WorldPosition = position; // without its parent it did not know where its anchors lie
        return made;
    }

    public override string ToString() => Path;
}
