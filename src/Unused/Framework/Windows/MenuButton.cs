/*
 * On a click, shows a window through MenuController, either looked up by windowID or taken from
 * windowReference.
 */
namespace Fernhallow;

/// <summary>Button that opens a window.</summary>
public sealed class MenuButton : UIButton
{
    public MenuReferenceType referenceType { get; set; }
    public string windowID { get; set; } = "";
    public MenuWindow? windowReference { get; set; }
    public bool hideOtherWindows { get; set; } = true;

    public override void HandleButtonClick()
    {
        // The lookup runs again on each click and overwrites windowReference.
        if (referenceType == MenuReferenceType.Id) windowReference = MenuController.Instance.GetWindowByID(windowID);
        MenuController.Instance.ShowWindow(windowReference, hideOtherWindows);
    }
}
