namespace Fernhallow;

/// <summary>
/// Lets coins jump out of a building while a neighbour works there. Each coin looks like the goods that the building makes. Buildings whose
/// workers make goods for the resource bar don't need this component.
/// </summary>
public class BuildingResourceGenerator : Component
{
    private Routine? _generationCoroutine;

    /// <param name="spawnInterval">Seconds before each coin.</param>
    /// <param name="rewardRange">Smallest and largest value of one coin.</param>
    public void StartGenerating(float spawnInterval, int spawnCount, (int Least, int Most) rewardRange, BuildingData buildingData)
    {
        StopGenerating();
        _generationCoroutine = Run(Generate(spawnInterval, spawnCount, rewardRange, buildingData));
    }

    public void StopGenerating()
    {
        _generationCoroutine?.Stop();
        _generationCoroutine = null;
    }

    private IEnumerator<Wait> Generate(float interval, int count, (int Least, int Most) reward, BuildingData building)
    {
        for (; count > 0; count--)
        {
            yield return Wait.Seconds(interval);
            var place = Owner.Transform.WorldPosition;
            var coin = PoolManager.Instance.GetPrefabPool(PoolKeys.ClickableResource).Spawn(place).Get<ClickableResource>()!;
            coin.Init(Dice.Int(reward.Least, reward.Most + 1), place, building);
        }
    }
}
