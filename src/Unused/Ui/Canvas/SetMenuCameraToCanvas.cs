namespace Fernhallow;

/// <summary>Draws a canvas with the camera of the menus.</summary>
public sealed class SetMenuCameraToCanvas : Component
{
    public Canvas? myCanvas { get; set; }

    protected override void OnEnabled()
    {
        if (!myCanvas.Alive()) return;
        (myCanvas.RenderCamera, myCanvas.Mode) = (MenuCameraRef.Instance.MenuCamera, CanvasMode.Camera);
    }
}
