namespace Fernhallow;

/// <summary>Places all saved objects on the map when their scene begins.</summary>
public abstract class PlaceableObjbects_SceneController : Component
{
    public static PlaceableObjbects_SceneController Instance => Scenes.The<PlaceableObjbects_SceneController>()!;

    public GridController MyGrid => GridController.Instance;

    public abstract void Init();

    /// <param name="OnCompleteSpawnList">Called once after the last object, even if some could not be placed.</param>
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

    /// <summary>Places a saved object. If that is impossible, the object is missing on the map but stays in the save.</summary>
    public virtual void _spawnPlacedObject(PlaceableObject_SaveData saveData, Action? OnCompleteSpawn)
    {
        if (!MyGrid.MyTilemap.ContainsKey(saveData.Coord))
        {
            Log.Error($"\"{saveData.DataId}\" can't be placed: the map has no cell {saveData.Coord}.");
            OnCompleteSpawn?.Invoke();
            return;
        }
        PlaceableObjects_Builder.Instance.PlaceSaved(saveData, PlacingType.ByInitialization, _ => OnCompleteSpawn?.Invoke());
    }
}
