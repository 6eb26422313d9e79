namespace Fernhallow.Engine;

/// <summary>
/// Reference to a <see cref="Template"/> by its path. Objects are created in the next frame, and destroyed with <see cref="Release"/>.
/// </summary>
public sealed record TemplateReference(string Key)
{
    private static readonly List<(TemplateReference Reference, SceneObject? Parent, Action<SceneObject?> Done)> _waiting = [];
    private static readonly ResetAtRestart _reset = new(_waiting.Clear);

    public bool HasKey => Key.Length > 0;

    /// <param name="onDone">Receives the new object, or null if there is no such template or the parent was destroyed.</param>
    public void Instantiate(SceneObject? parent, Action<SceneObject?> onDone) => _waiting.Add((this, parent, onDone));

    public static void Release(SceneObject instance) => instance.Destroy();

    internal static void RunInstantiations()
    {
        var count = _waiting.Count;
        for (var i = 0; i < count; i++)
        {
            var (reference, parent, done) = _waiting[i];
            var made = Make(reference, parent);
            try
            {
                done(made);
            }
            catch (Exception exception)
            {
                Log.Failure($"Template \"{reference.Key}\"", exception);
            }
        }
        if (count > 0) _waiting.RemoveRange(0, Math.Min(count, _waiting.Count));
    }
    /// <summary>
    /// Creates the object. Returns null if the template throws an exception, so that the callback is called in any case. The exception is
    /// logged.
    /// </summary>
    private static SceneObject? Make(TemplateReference reference, SceneObject? parent)
    {
        try
        {
            var template = Resources.Load<Template>(reference.Key);
            if (template == null) Log.Error($"There is no template \"{reference.Key}\".");
            return template == null || parent is { Destroyed: true } ? null : template.Instantiate(parent);
        }
        catch (Exception exception)
        {
            Log.Failure($"Template \"{reference.Key}\"", exception);
            return null;
        }
    }
}
