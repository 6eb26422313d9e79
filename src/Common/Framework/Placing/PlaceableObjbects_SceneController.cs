namespace Fernhallow;

/// <summary>Puts everything that was saved back on the map when its scene begins.</summary>
public abstract class PlaceableObjbects_SceneController : Component
{
    public static PlaceableObjbects_SceneController Instance => Scenes.The<PlaceableObjbects_SceneController>()!;

    public GridController MyGrid => GridController.Instance;

    public abstract void Init();

    /// <param name="OnCompleteSpawnList">Comes once, whatever could not be put back.</param>
    public void SpawnPlacedObjectsFromList(IReadOnlyList<PlaceableObject_SaveData> placedObjects_SaveData, Action? OnCompleteSpawnList)
    {
        var left = placedObjects_SaveData.Count;
        if (left == 0) OnCompleteSpawnList?.Invoke();
        foreach (var saved in placedObjects_SaveData.ToArray())
        {
            _spawnPlacedObject(saved, () =>
            {
                if (--left == 0) OnCompleteSpawnList?.Invoke();
            });
        }
    }

    /// <summary>What can't be put back is left out of the map, but stays in the save.</summary>
    public virtual void _spawnPlacedObject(PlaceableObject_SaveData saveData, Action? OnCompleteSpawn)
    {
        if (!MyGrid.MyTilemap.ContainsKey(saveData.Coord))
        {
            Log.Error($"\"{saveData.DataId}\" stands on {saveData.Coord}, which the village doesn't have.");
            OnCompleteSpawn?.Invoke();
            return;
        }
        PlaceableObjects_Builder.Instance.PlaceSaved(saveData, PlacingType.ByInitialization, _ => OnCompleteSpawn?.Invoke());
    }
}
