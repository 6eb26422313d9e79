using System.Reflection;

namespace Fernhallow;

/// <summary>Makes the whole game known to the engine: its content, its templates and its scenes, of which the first one begins.</summary>
public static class GameSetup
{
    /// <summary>The assemblies of the game's layers, from the lowest to the highest.</summary>
    internal static Assembly[] Layers { get; } =
        [typeof(GameContent).Assembly, typeof(MainSceneController).Assembly, typeof(GameSetup).Assembly];

    /// <param name="firstScene">Begins with another scene, as developers like to.</param>
    public static void Register(string? firstScene = null)
    {
        RegisterContent();
        Splash.Register();
        MainGame.Register();
        if (CheatsManager.IsAllowed) RegisterTestScenes();
        // The first picture and what follows it are found by their places, whatever scenes were known before.
        foreach (var scene in (string[])[Splash.Second, Splash.First]) Scenes.SetStartScene(scene);
        if (firstScene != null) Scenes.SetStartScene(firstScene);
    }

    /// <summary>All but the scenes: the content, and what each subsystem makes known. May be called again.</summary>
    internal static void RegisterContent()
    {
        GameContent.Register(Layers);
        foreach (var layer in Layers) FlowchartFile.RegisterCommands(layer);
        CoreSetup.Register();
        StartSetup.Register();
        FrameworkSetup.Register();
        PresentationSetup.Register();
        MenuSetup.Register();
        PhotoSetup.Register();
        EconomySetup.Register();
        TutorialsSetup.Register();
        VisitorsSetup.Register();
        NarrativeSetup.Register();
        MomentsSetup.Register();
        VillageSetup.Register();
        WardrobeSetup.Register();
        OnlineSetup.Register();
        DailySetup.Register();
        DevToolsSetup.Register();
    }

    /// <summary>What developers look at alone. Players have no way there.</summary>
    private static void RegisterTestScenes()
    {
        (string Name, Action Register)[] scenes =
        [
            (Gallery.Name, Gallery.Register),
            (FigureGallery.Name, FigureGallery.Register),
            (WardrobeGallery.Name, WardrobeGallery.Register),
            (MomentGallery.Name, MomentGallery.Register),
            (DialogueGallery.Name, DialogueGallery.Register),
        ];
        foreach (var (name, register) in scenes)
        {
            register();
            TestScenes.OtherScenes.Add(name);
        }
    }
}
