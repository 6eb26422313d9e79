/*
 * Connects this assembly to the developers' tools through one call to Register, which leaves early
 * when cheats are not allowed. Dialogue commands, moment scenes, the coin and the test pages are
 * added directly; the further scenes go through a table of names and methods, so that each one
 * registers itself and is then listed.
 */
namespace Fernhallow;

/// <summary>Adds the classes of this project to the developers' test scenes, and makes its commands available to dialogues.</summary>
public static class UnusedSetup
{
    public static void Register()
    {
        if (!CheatsManager.IsAllowed) return; // players can't open the test scenes
        FlowchartFile.RegisterCommands(typeof(UnusedSetup).Assembly);
        MomentsSetup.Scenes.Add(StoryStage.Meadow);
        MomentsSetup.Scenes.Add(StoryStage.Evening);
        // ObjectAndCoinSpawner passes the same constant to SpawnParticles, so the name added here
        // and the name used there can't drift apart.
        FlyingRewards.Add(ObjectAndCoinSpawner.Coin, "icon-coin", 56);
        TestScenes.Pages.Add((nameof(ManagersTest), "The services: offers, pictures, sounds, popups, messages.", ManagersTest.Compose));
        TestScenes.Pages.Add((nameof(TimeTest), "Blocks and periods of the day, and an alarm that outlives a restart.", TimeTest.Compose));
        TestScenes.Pages.Add((nameof(SaveManagementTest), "The small save file of its own.", SaveManagementTest.Compose));
        TestScenes.Pages.Add((nameof(ParticleManagerTest), "Particles that fly to a counter.", ParticleManagerTest.Compose));
        TestScenes.Pages.Add((nameof(WindowTest), "A button for each window.", WindowTest.Compose));
        (string Name, Action Register)[] scenes =
        [
            (Tilemap2D_ConcreteGameobject.Name, Tilemap2D_ConcreteGameobject.Register),
            (StoryStage.Name, StoryStage.Register),
            (PreviewGallery.Name, PreviewGallery.Register),
            (StoreGallery.Name, StoreGallery.Register),
            (QuestGallery.Name, QuestGallery.Register),
            (PhotoGallery.Name, PhotoGallery.Register),
            (SisterGallery.Name, SisterGallery.Register),
        ];
        foreach (var (name, register) in scenes)
        {
            // Registration comes before the listing, so a scene whose registration throws does not
            // get into OtherScenes.
            register();
            TestScenes.OtherScenes.Add(name);
        }
    }
}
