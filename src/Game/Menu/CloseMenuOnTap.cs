namespace Fernhallow;

/// <summary>Closes the menu when the player taps the shade around it.</summary>
internal sealed class CloseMenuOnTap : Component, IClicked
{
    public void OnClicked(Pointer pointer) => Ui.GoBack();
}
