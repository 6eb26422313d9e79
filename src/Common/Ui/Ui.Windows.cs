namespace Fernhallow;

public static partial class Ui
{
    /// <summary>
    /// Puts a window from <see cref="Window"/> or <c>Question</c> on a canvas of its own. Its panel pops up while the dark layer behind it
    /// fades in.
    /// </summary>
    /// <param name="order">Order of the canvas. A window that opens above others needs a higher one.</param>
    public static SceneObject WindowCanvas(MenuWindow window, string id, SceneObject composed, int order = 100)
    {
        var backdropGroup = new Group();
        composed.Part("Shade").Components.Add(backdropGroup);
        window.ID = id;
        window.TargetRectTransform = composed.Part("Panel").Transform;
        window.backgroundCanvasGroup = backdropGroup;
        window.backgroundTargetAlpha = 1;
        return Canvas(id, order, composed).With(window);
    }

    /// <summary>Closes the open window, as its close button does.</summary>
    public static void GoBack() => MenuController.Instance.GoBack();
}
