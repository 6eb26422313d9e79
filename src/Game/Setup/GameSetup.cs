using System.Reflection;

namespace Fernhallow;

/// <summary>Registers the complete game with the engine: its content, its templates and its scenes.</summary>
public static class GameSetup
{
    /// <summary>The assemblies of the game's layers, from the lowest to the highest.</summary>
    internal static Assembly[] Layers { get; } =
        [typeof(GameContent).Assembly, typeof(MainSceneController).Assembly, typeof(GameSetup).Assembly];

    /// <param name="firstScene">Name of the scene with which the game begins; null for the usual one. Developers use it.</param>
    public static void Register(string? firstScene = null)
    {
        RegisterContent();
        Splash.Register();
        MainGame.Register();
        if (CheatsManager.IsAllowed) RegisterTestScenes();
        // The first scene loads the next one by its index. So these two scenes must be the first in the list, even if other scenes were
        // registered before.
        foreach (var scene in (string[])[Splash.Second, Splash.First]) Scenes.SetStartScene(scene);
        if (firstScene != null) Scenes.SetStartScene(firstScene);
    }

    /// <summary>Registers everything except the scenes. May be called again.</summary>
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

    /// <summary>Registers the scenes for developers. Players can't open them.</summary>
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
