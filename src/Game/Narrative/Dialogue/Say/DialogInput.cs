namespace Fernhallow.Narrative;

/// <summary>Lies over the whole screen while somebody speaks: a tap anywhere goes on.</summary>
public sealed class DialogInput : Component, IClicked
{
    public void OnClicked(Pointer pointer) => Owner.GetAbove<Writer>()?.OnNextLineEvent();
}
