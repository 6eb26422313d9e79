namespace Fernhallow;

/// <summary>Makes the whole game known to the engine: its content, its templates and its scenes, of which the first one begins.</summary>
public static class GameSetup
{
    /// <param name="firstScene">Begins with another scene, as developers like to.</param>
    public static void Register(string? firstScene = null)
    {
        GameContent.Register();
        Action[] scenes =
        [
            Splash.Register,
            MainGame.Register,
            Gallery.Register,
            FigureGallery.Register,
            WardrobeGallery.Register,
            MomentGallery.Register,
            PreviewGallery.Register,
            DialogueGallery.Register,
            StoryStage.Register,
            StoreGallery.Register,
            QuestGallery.Register,
            PhotoGallery.Register,
            SisterGallery.Register,
        ];
        foreach (var register in scenes) register();
        // The first picture and what follows it are found by their places, whatever scenes were known before.
        foreach (var scene in (string[])[Splash.Second, Splash.First]) Scenes.PutFirst(scene);
        if (firstScene != null) Scenes.PutFirst(firstScene);
    }
}
