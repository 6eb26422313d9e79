namespace RuziDudaredov.ZeltFirebase.Utils;

/// <summary>A component of which the game has only one instance. If a second one is created, its whole object is destroyed.</summary>
public abstract class Singleton<T> : Fernhallow.Engine.Component where T : Fernhallow.Engine.Component, new()
{
    private static readonly Fernhallow.Engine.ResetAtRestart _reset = new(static () => _instance = null);

    private static T? _instance;

    public static T Instance
    {
        get
        {
            if (_instance is { Destroyed: false }) return _instance;
            if (Fernhallow.Engine.Scenes.Find<T>() is { } there) return _instance = there;
            var created = new T();
            Fernhallow.Engine.Scenes.Add(new Fernhallow.Engine.SceneObject("Controller") { Components = { created } });
            return _instance = created;
        }
    }

    protected override void OnCreated()
    {
        if (_instance is { Destroyed: false } && !ReferenceEquals(_instance, this)) Owner.Destroy();
        else _instance = this as T;
    }
}
