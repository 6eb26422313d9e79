namespace Fernhallow;

public static partial class Ui
{
    /// <summary>
    /// Puts what <see cref="Window"/> or <see cref="Question"/> made on a canvas of its own, as one of the village's windows. Its panel
    /// pops up, while the dusk behind it fades in.
    /// </summary>
    /// <param name="order">A window that opens over others needs a higher one.</param>
    public static SceneObject WindowCanvas(MenuWindow window, string id, SceneObject composed, int order = 100)
    {
        var dusk = new Group();
        composed.Part("Shade").Components.Add(dusk);
        window.ID = id;
        window.TargetRectTransform = composed.Part("Panel").Transform;
        window.backgroundCanvasGroup = dusk;
        window.backgroundTargetAlpha = 1;
        return Canvas(id, order, composed).With(window);
    }

    /// <summary>Closes the window that is open, as its cross does.</summary>
    public static void GoBack() => MenuController.Instance.GoBack();
}
