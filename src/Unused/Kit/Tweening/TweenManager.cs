using Fernhallow;

namespace KVR_Framework;

/// <summary>Updates all running <see cref="Tween"/> objects once in each frame. The game uses <see cref="Tweens"/> instead.</summary>
public sealed class TweenManager : Component
{
    private static readonly Dictionary<string, Tween> _tweens = [];
    private static SceneObject? _root;
    private static int _lastFrame = -1;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _tweens.Clear();
        _root = null;
        _lastFrame = -1;
    });

    /// <summary>Registers a tween. If another tween has the same unique ID, it is stopped, and its callback isn't called.</summary>
    public static Tween Create(
        Tween.Config config, Func<float, float> easeFunction, Action<Tween>? updateCallback, Action<Tween>? finishCallback)
    {
        if (!_root.Alive())
        {
            _root = Scenes.Add(new SceneObject(nameof(TweenManager)) { Components = { new TweenManager() } });
            _root.KeepAcrossScenes();
        }
        var tween = new Tween(config, easeFunction, updateCallback, finishCallback);
        if (_tweens.Remove(config.UniqueId, out var old)) old.Stop(Tween.StopAction.DoNothing);
        _tweens.Add(config.UniqueId, tween);
        return tween;
    }

    public static Tween Create(Tween.Config config, Easings.All ease, Action<Tween>? updateCallback, Action<Tween>? finishCallback) =>
        Create(config, Easings.Functions[ease], updateCallback, finishCallback);

    public static Tween Create(Tween.Config config, Curve curve, Action<Tween>? updateCallback, Action<Tween>? finishCallback) =>
        Create(config, curve.Evaluate, updateCallback, finishCallback);

    /// <summary>Calls the callback after some time.</summary>
    public static Tween Delay(SceneObject sceneObject, string id, float time, bool useUnscaledTime, Action<Tween>? finishCallback) =>
        Create(new Tween.Config(sceneObject, id, 0, 1, time, useUnscaledTime), Easings.All.Linear, null, finishCallback);

    public static void StopTween(string id, Tween.StopAction action) => Each(id, tween => tween.Stop(action));

    /// <param name="sceneObject">Object whose tweens are stopped. Null for tweens without an object, and for those whose object was
    /// destroyed.</param>
    public static void StopTween(SceneObject? sceneObject, Tween.StopAction action) => Each(sceneObject, tween => tween.Stop(action));

    public static void PauseTween(string id) => Each(id, static tween => tween.Pause());

    public static void PauseTween(SceneObject? sceneObject) => Each(sceneObject, static tween => tween.Pause());

    public static void ResumeTween(string id) => Each(id, static tween => tween.Resume());

    public static void ResumeTween(SceneObject? sceneObject) => Each(sceneObject, static tween => tween.Resume());

    protected override void OnFrame()
    {
        if (_lastFrame == Fernhallow.Engine.Time.Frame || _tweens.Count == 0) return;
        _lastFrame = Fernhallow.Engine.Time.Frame;
        foreach (var key in _tweens.Keys.ToArray())
        {
            if (_tweens[key].CurrentState == Tween.State.Stopped) _tweens.Remove(key);
        }
        foreach (var key in _tweens.Keys.ToArray())
        {
            // The callback of one tween may stop other tweens or add new ones, so the list is checked at each step.
            if (!_tweens.TryGetValue(key, out var tween)) continue;
            tween.Update(tween.CurrentConfig.UseUnscaledTime ? Fernhallow.Engine.Time.UnscaledDelta : Fernhallow.Engine.Time.Delta);
        }
    }

    private static void Each(string id, Action<Tween> act)
    {
        foreach (var tween in _tweens.Values.ToArray())
        {
            if (tween.CurrentConfig.Id == id) act(tween);
        }
    }

    private static void Each(SceneObject? sceneObject, Action<Tween> act)
    {
        foreach (var tween in _tweens.Values.ToArray())
        {
            if (tween.CurrentConfig.SceneObject.OrNull() == sceneObject.OrNull()) act(tween);
        }
    }
}
