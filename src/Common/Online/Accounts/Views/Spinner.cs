namespace Fernhallow;

/// <summary>Shows a rotating arrow on a button while the button's request is running. The button is disabled during this time.</summary>
internal sealed class Spinner(Button button, SceneObject arrow) : Component
{
    private const float DegreesPerSecond = 300;

    internal static void AddTo(SceneObject button)
    {
        var arrow = Ui.Image("icon-refresh", RectLayout.At(1, 0.5f, 46, 46, -18, 8)).Hidden();
        button.Holding(arrow).With(new Spinner(button.Button(), arrow));
    }

    protected override void OnFrame()
    {
        arrow.Active = !button.Interactable;
        if (arrow.Active) arrow.Transform.Angle -= DegreesPerSecond * Time.UnscaledDelta;
    }
}
