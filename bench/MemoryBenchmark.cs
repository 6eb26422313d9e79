namespace Fernhallow.Bench;

/// <summary>
/// What a full village takes of the machine's memory in its window, after everything in it has been opened again and again.
/// Takes four minutes, more or less with <c>--rounds</c>. Needs a display, such as that of xvfb-run.
/// </summary>
public sealed class MemoryBenchmark : IBenchmark
{
    public string Name => "memory";
    public string Goal => "heap and pictures under 250 MB when everything has been opened, and no growth afterwards (takes four minutes, and needs a display)";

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
