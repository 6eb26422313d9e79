/*
 * Registers the pools for crops and for the places they grow on, with the recipe that builds each
 * object.
 */
namespace Fernhallow.Village;

/// <summary>What grows between the houses, and the places where it grows.</summary>
internal static class Crops
{
    internal static void AddPools()
    {
        MainPools.Add(PoolKeys.BackgroundCrop, Crop, 2);
        MainPools.Add(PoolKeys.SpawnerCrop, static () => new SceneObject("Crop place") { Components = { new BackgroundCropSpawnPosition() } });
    }

    private static SceneObject Crop()
    {
        var plant = new SceneObject("Plant");
        var tap = new TapArea { Box = new Box(new Vector2(-0.28f, -0.12f), new Vector2(0.28f, 0.45f)) };
        // The behaviour gets the very tap area and plant that hang on this object, not ones of its
        // own.
        return new SceneObject("Crop") { Components = { tap, new BackgroundCropBehavior { collider = tap, Plant = plant } }, Children = { plant } };
    }
}
