namespace Fernhallow.Framework;

/// <summary>Puts saved objects back on their map. Each kind has a pool.</summary>
public class Tilemap2D_Gameobject_SceneController<T> : Component where T : Tilemap2D_Gameobject
{
    public Tilemap2D myTilemap2D { get; set; } = null!;

    /// <param name="gameobjectPoolKey">The pool for all of them; without one each kind names its own.</param>
    public List<T> SpawnTilemapGameobjectList(IEnumerable<Tilemap2D_GO_SaveData> records, string? gameobjectPoolKey = null) =>
        [.. records.Select(record => Spawn(gameobjectPoolKey ?? record.GameobjectData?.MyPoolKey ?? "", record))];

    protected virtual T Spawn(string gameobjectPoolKey, Tilemap2D_GO_SaveData record)
    {
        var spawned = PoolManager.Instance.GetPrefabPool(gameobjectPoolKey).Spawn(default).Get<T>()!;
        spawned.Initialize(record, Tilemap2D_GO_State.None);
        spawned.Place(record.OriginCoord, myTilemap2D);
        return spawned;
    }
}
