namespace Fernhallow.Bench;

/// <summary>
/// Measures the memory of a full village in its window, after everything in it was opened several times. Takes four minutes, more or less
/// with <c>--rounds</c>. Needs a display; <c>xvfb-run</c> provides one.
/// </summary>
public sealed class MemoryBenchmark : IBenchmark
{
    public string Name => "memory";
    public string Goal => "under 250 MB of heap and sprites after everything was opened, and no growth after that (takes four minutes, and needs a display)";

    public string Measure()
    {
        var (folder, before) = (Directory.CreateTempSubdirectory("memory").FullName, App.PersistentFolder);
        App.PersistentFolder = folder;
        var sightseer = new VillageTour(Options.Number("--rounds", 3));
        DesktopHost.Run(HostOptions.Parse(["--size", "1280x720"]), () => Prepare(sightseer));
        App.PersistentFolder = before;
        Directory.Delete(folder, recursive: true);
        return sightseer.Results.Count > 0 ? string.Join("; ", sightseer.Results) : "no window opened: is there a display?";
    }

    private static void Prepare(VillageTour sightseer)
    {
        Log.Output = null;
        Preferences.Open(App.PersistentFolder);
        Preferences.Set("PlayerAge", 30);
        Preferences.Set("HasShownGDPR", 1);
        GameSetup.Register();
        SaveManager.Initialize();
        NewGame.SkipTutorial();
        FullVillage.Save(eachOnce: true);
        FullVillage.SaveNeighbours();
        MainThread.Post(() => Scenes.Add(new SceneObject("Sightseer") { Components = { sightseer } }).KeepAcrossScenes());
    }
}
