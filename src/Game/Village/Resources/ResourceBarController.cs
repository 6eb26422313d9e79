namespace Fernhallow.Village;

/// <summary>How long a resource waits on the bar.</summary>
/// <param name="ResourceDuration">Seconds at its full price.</param>
/// <param name="TimeToHalfPrice">Seconds at half of it, before it sells itself.</param>
public sealed record ResourceBarData(float ResourceDuration = 10, float TimeToHalfPrice = 2);

/// <summary>The strip on which everything lands that visitors make, to be sold.</summary>
public sealed class ResourceBarController : Component
{
    private const string ResourceParticle = "ResourceParticle";

    /// <summary>The icons that wait. Its first child is a fixed one.</summary>
    public required SceneObject _ResourceContainer { get; init; }
    public ResourceBarData _BarData { get; init; } = new();
    public int _MaxButtonsOnBar { get; init; } = 8;
    public int _CurrentResources { get; private set; }

    public void OnResourceSpwaned(BuildingResourceData resourceData, Vector2 spawnPosition)
    {
        var config = ParticlesUIManager.instance.CoinsConfig;
        config.SetSpawnPointFromWorldPoint(spawnPosition);
        config.SetTargetPointFromCanvasPoint(ParticleUISpot.GetSpotById("ResourceBarTargetSpot"));
        ParticlesUIManager.instance.SpawnParticles(ResourceParticle, 1, config, particle => particle.Part<Image>().Picture = resourceData.Icon, _ =>
        {
            _CurrentResources++;
            CheckForMaxResources();
            CreateResource(resourceData);
        });
    }

    public void OnClickResource(ResourceBarObjectUI resourceObject) => _CurrentResources--;

    protected override void OnStarted()
    {
        CharacterRequest.OnResourceSpawned += OnResourceSpwaned;
        ResourceBarObjectUI.OnClickResource += OnClickResource;
    }

    protected override void OnDestroyed()
    {
        CharacterRequest.OnResourceSpawned -= OnResourceSpwaned;
        ResourceBarObjectUI.OnClickResource -= OnClickResource;
    }

    private void CreateResource(BuildingResourceData resource)
    {
        var icon = PoolManager.Instance.GetPrefabPool(PoolKeys.ResourceBarIconButton).Spawn();
        icon.SetParent(_ResourceContainer, keepWorld: false);
        icon.SiblingIndex = _ResourceContainer.Children.Count - 1;
        icon.Transform.Scale = Vector2.One;
        icon.Get<ResourceBarObjectUI>()!.SetData(resource, _BarData.ResourceDuration, _BarData.TimeToHalfPrice);
    }

    /// <summary>The oldest ones make room, at half price.</summary>
    private void CheckForMaxResources()
    {
        if (_CurrentResources <= _MaxButtonsOnBar || _CurrentResources < 2) return;
        for (var i = 1; i < _ResourceContainer.Children.Count && i < _CurrentResources; i++)
        {
            if (_ResourceContainer.Children[i].Get<ResourceBarObjectUI>() is not { Clicked: false } icon) continue;
            icon.ForceSell();
            if (_CurrentResources <= _MaxButtonsOnBar) return;
        }
    }
}
