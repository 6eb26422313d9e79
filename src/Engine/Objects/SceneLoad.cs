namespace Fernhallow.Engine;

/// <summary>A scene on its way in. With <see cref="AllowActivation"/> off it waits, finished but asleep, at 0.9.</summary>
public sealed class SceneLoad
{
    private readonly IReadOnlyList<Func<SceneObject>> _parts;
    private int _made;

    internal SceneLoad(string name, IReadOnlyList<Func<SceneObject>> parts, bool additive)
    {
        _parts = parts;
        Additive = additive;
        Scene = new Scene(name);
    }

    public Scene Scene { get; }

    public bool AllowActivation { get; set; } = true;

    public float Progress => IsDone ? 1 : _made >= _parts.Count ? 0.9f : 0.9f * _made / _parts.Count;

    public bool IsDone { get; internal set; }

    internal bool Additive { get; set; }

    /// <summary>Nobody has asked for the scene yet.</summary>
    internal bool IsAhead { get; set; }

    internal bool Ready => _made == _parts.Count;

    /// <summary>Composes root objects until the time is up; one at least.</summary>
    internal void Compose(TimeSpan budget)
    {
        var began = System.Diagnostics.Stopwatch.GetTimestamp();
        while (!Ready)
        {
            var compose = _parts[_made++];
            try
            {
                var root = compose();
                Scene.Insert(root);
                root.SetScene(Scene);
            }
            catch (Exception fault) when (!DesktopHost.IsPlayerBuild) // who would look for the missing part, and save without it
            {
                Log.Failure($"Scene \"{Scene.Name}\", part {_made}", fault);
            }
            if (System.Diagnostics.Stopwatch.GetElapsedTime(began) > budget) return;
        }
    }
}
