namespace Fernhallow;

/// <summary>One of several things of which one is chosen; that one has an outline.</summary>
/// <typeparam name="TSelf">The kind of button itself.</typeparam>
public abstract class ChoiceButton<TSelf> : Component where TSelf : ChoiceButton<TSelf>
{
    internal event Action<TSelf>? Pressed;

    public required SceneObject _Outline { get; init; }

    public virtual void EnableOutline(bool enable) => _Outline.Active = enable;

    private protected void Press()
    {
        if (_Outline.Active) Owner.ShakeHead(); // it is so already
        Pressed.Raise((TSelf)this);
    }

    protected override void OnCreated() => Require<Button>().Clicked += Press;
}
