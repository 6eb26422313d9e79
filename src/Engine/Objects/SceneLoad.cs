namespace Fernhallow.Engine;

/// <summary>
/// Loading process of a scene. While <see cref="AllowActivation"/> is false, the complete scene stays inactive, and <see cref="Progress"/>
/// stays at 0.9.
/// </summary>
public sealed class SceneLoad
{
    private readonly IReadOnlyList<Func<SceneObject>> _parts;
    private int _createdParts;

    internal SceneLoad(string name, IReadOnlyList<Func<SceneObject>> parts, bool additive)
    {
        _parts = parts;
        Additive = additive;
        Scene = new Scene(name);
    }

    public Scene Scene { get; }

    public bool AllowActivation { get; set; } = true;

    public float Progress => IsDone ? 1 : _createdParts >= _parts.Count ? 0.9f : 0.9f * _createdParts / _parts.Count;

    public bool IsDone { get; internal set; }

    internal bool Additive { get; set; }

    /// <summary>Whether the scene is being prepared, but <see cref="Scenes.Load"/> was not called for it yet.</summary>
    internal bool IsAhead { get; set; }

    internal bool Ready => _createdParts == _parts.Count;

    /// <summary>Creates root objects until the time is used up, but at least one.</summary>
    internal void Compose(TimeSpan budget)
    {
        var began = System.Diagnostics.Stopwatch.GetTimestamp();
        while (!Ready)
        {
            var compose = _parts[_createdParts++];
            try
            {
                var root = compose();
                Scene.Insert(root);
                root.SetScene(Scene);
            }
            // In a player's build, the exception isn't caught and ends the game. Otherwise, the game could save a state that lacks the
            // objects of this part.
            catch (Exception exception) when (!DesktopHost.IsPlayerBuild)
            {
                Log.Failure($"Scene \"{Scene.Name}\", part {_createdParts}", exception);
            }
            if (System.Diagnostics.Stopwatch.GetElapsedTime(began) > budget) return;
        }
    }
}
