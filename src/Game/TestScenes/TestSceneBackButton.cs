namespace Fernhallow;

/// <summary>Button that leads from a scene back to the list in <see cref="TestScenes"/>.</summary>
internal sealed class TestSceneBackButton : Component
{
    internal static void Leave(string scene)
    {
        Scenes.Load(scene);
        if (Scenes.The<TestSceneBackButton>() != null) return;
        var button = DevUi.Button("< Test scenes", null, RectLayout.At(1, 1, 190, 42, -12, -12));
        var canvas = Ui.Canvas("Way back", 980, button).With(new TestSceneBackButton());
        button.Button().Clicked += () =>
        {
            canvas.Destroy();
            TestScenes.Open();
        };
        Scenes.Add(canvas).KeepAcrossScenes();
    }
}
