namespace Fernhallow;

/// <summary>Button in a list of which one entry is selected. The selected button has an outline.</summary>
public abstract class ChoiceButton<TSelf> : Component where TSelf : ChoiceButton<TSelf>
{
    internal event Action<TSelf>? Pressed;

    public required SceneObject _Outline { get; init; }

    public virtual void EnableOutline(bool enable) => _Outline.Active = enable;

    private protected void Press()
    {
        if (_Outline.Active) Owner.ShakeHead(); // a tap on the selected button only shakes it
        Pressed.Raise((TSelf)this);
    }

    protected override void OnCreated() => Require<Button>().Clicked += Press;
}
