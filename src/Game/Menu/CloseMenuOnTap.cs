namespace Fernhallow;

/// <summary>The dusk around the small menu: whoever taps beside it is done with it.</summary>
internal sealed class CloseMenuOnTap : Component, IClicked
{
    public void OnClicked(Pointer pointer) => Ui.GoBack();
}
