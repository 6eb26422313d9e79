namespace Fernhallow;

/// <summary>Places saved objects on their map. The objects come from pools.</summary>
public class Tilemap2D_Gameobject_SceneController<T> : Component where T : Tilemap2D_Gameobject
{
    public Tilemap2D myTilemap2D { get; set; } = null!;

    public List<T> SpawnTilemapGameobjectList(string poolKey, IReadOnlyList<Tilemap2D_GO_SaveData> records) =>
        _spawnTilemapGameobjectList(poolKey, records);

    /// <summary>Places objects, each from the pool of its kind.</summary>
    public List<T> SpawnTilemapGameobjectList(IReadOnlyList<Tilemap2D_GO_SaveData> records) => _spawnTilemapGameobjectList(records);

    /// <summary>Point of the world behind a point of the screen, with the given depth.</summary>
    public Vector3 GetSelectTargetPosition(Vector2 screenPoint, float zPos) =>
        new(CameraRef.Instance.MainCamera.ToWorld(screenPoint), zPos);

    protected virtual List<T> _spawnTilemapGameobjectList(string gameobjectPoolKey, IReadOnlyList<Tilemap2D_GO_SaveData> records) =>
        [.. records.Select(record => _spawnTilemapGameobject(gameobjectPoolKey, record))];

    protected virtual List<T> _spawnTilemapGameobjectList(IReadOnlyList<Tilemap2D_GO_SaveData> records) =>
        [.. records.Select(record => _spawnTilemapGameobject(record.GameobjectData?.MyPoolKey ?? "", record))];

    protected virtual T _spawnTilemapGameobject(string gameobjectPoolKey, Tilemap2D_GO_SaveData goSaveData)
    {
        var spawned = PoolManager.Instance.GetPrefabPool(gameobjectPoolKey).Spawn(default).Get<T>()!;
        spawned.Initialize(goSaveData, Tilemap2D_GO_State.None);
        spawned.Place(goSaveData.OriginCoord, myTilemap2D, DropObjectState.BySaveData);
        return spawned;
    }
}
