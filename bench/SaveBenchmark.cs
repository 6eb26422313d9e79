namespace Fernhallow.Bench;

/// <summary>Measures how long it takes to save a village with sixty buildings, and to read it.</summary>
public sealed class SaveBenchmark : IBenchmark
{
    private const int Houses = 60;
    private const int Variables = 160;
    private const string Key = "MainSceneDataEntity";

    public string Name => "save";
    public string Goal => "a full village and 160 variables are saved in under 5 ms";

    public string Measure()
    {
        GameSetup.Register();
        using var game = new HeadlessGame();
        var village = new MainSceneDataEntity();
        for (var i = 0; i < Houses; i++)
        {
            village.PlacedBuildingsSaveData.Add(
                new PlaceableObject_SaveData { DataId = "lumberjack.building", Coord = new Vector3Int(i, -i, 0) });
            village.AddAreaSaveData(new GridArea_SaveData { Id = $"Area_{i:00}", UnlockingState = UnlockingState.UNLOCKED });
        }
        // Stores a value for each variable, as in a save that has been used for a long time.
        var save = SaveManager.SaveScritableFile;
        foreach (var variable in save.Variables) variable.Value = variable.Value;
        // adds values for variables that later versions may have
        for (var i = save.UserValuesCollection.Count; i < Variables; i++)
            save.SetVariableValue(Guid.NewGuid(), "2026-05-01 12:00:00.0000000");
        var (written, bytes) = Timing.Measure(() =>
        {
            SaveManager.SetPersistentVariable("MainScene", Key, village);
            SaveManager.Serialize();
        });
        var (read, _) = Timing.Measure(static () => SaveManager.GetPersistentVariable<MainSceneDataEntity>("MainScene", Key, null));
        return $"saved in {written:0.00} ms with {bytes / 1024} KB allocated, the village read in {read:0.00} ms; {SaveManager.CollectionPlayerPref.Length / 1024} KB of text";
    }
}
