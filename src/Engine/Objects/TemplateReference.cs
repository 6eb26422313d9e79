namespace Fernhallow.Engine;

/// <summary>Names a template by its path. What is made through it comes no earlier than the next frame and is given back with
/// <see cref="Release"/>.</summary>
public sealed record TemplateReference(string Key)
{
    private static readonly List<(TemplateReference Reference, SceneObject? Parent, Action<SceneObject?> Done)> _waiting = [];
    private static readonly ResetAtRestart _reset = new(_waiting.Clear);

    public bool HasKey => Key.Length > 0;

    /// <param name="onDone">Gets the new object, or null when there is no such template or the parent has gone.</param>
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
            catch (Exception fault)
            {
                Log.Failure($"Template \"{reference.Key}\"", fault);
            }
        }
        if (count > 0) _waiting.RemoveRange(0, Math.Min(count, _waiting.Count));
    }
    /// <summary>A template that fails counts as missing: whoever waits for it is told.</summary>
    private static SceneObject? Make(TemplateReference reference, SceneObject? parent)
    {
        try
        {
            var template = Resources.Load<Template>(reference.Key);
            if (template == null) Log.Error($"There is no template \"{reference.Key}\".");
            return template == null || parent is { Destroyed: true } ? null : template.Instantiate(parent);
        }
        catch (Exception fault)
        {
            Log.Failure($"Template \"{reference.Key}\"", fault);
            return null;
        }
    }
}
