namespace Fernhallow.Village;

/// <summary>
/// Lets every workshop put something on the bar now and then, as long as nobody lives in the village who would do the work.
/// It goes when the visitors come.
/// </summary>
public sealed class WorkshopOutput : Component
{
    private readonly Dictionary<BuildingObject, double> _next = [];

    /// <summary>Shortest and longest time until a workshop has something again.</summary>
    public (float Least, float Most) Pause { get; init; } = (14, 22);

    protected override void OnFrame()
    {
        if (MainSceneController.Instance is not { Initialized: true } town) return;
        for (var i = 0; i < town.PlacedBuildings.Count; i++)
        {
            var building = town.PlacedBuildings[i];
            if (building.BuildingType != BuildingType.TaskBuilding || building.BuildingData?.BuildingResourceData is not { } resource) continue;
            var first = !_next.TryGetValue(building, out var at);
            if (!first && Time.Seconds < at) continue;
            _next[building] = Time.Seconds + (first ? Dice.Float(4, 8) : Dice.Float(Pause.Least, Pause.Most));
            if (!first) CharacterRequest.SpawnResource(resource, building.Owner.Transform.WorldPosition + new Vector2(0, 0.3f));
        }
    }
}
