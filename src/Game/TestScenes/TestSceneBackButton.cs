namespace Fernhallow;

/// <summary>Lies over a scene that was opened from the list, and leads back there.</summary>
internal sealed class TestSceneBackButton : Component
{
    internal static void Leave(string scene)
    {
        Scenes.Load(scene);
        if (Scenes.The<TestSceneBackButton>() != null) return;
        var button = DevUi.Button("< Test scenes", null, RectLayout.At(1, 1, 190, 42, -12, -12));
        var way = Ui.Canvas("Way back", 980, button).With(new TestSceneBackButton());
        button.Button().Clicked += () =>
        {
            way.Destroy();
            TestScenes.Open();
        };
        Scenes.Add(way).KeepAcrossScenes();
    }
}
