/*
 * Turns each spawned resource into a particle that flies to the bar, and makes a card for it once
 * it lands. _CurrentResources rises on landing and falls on each OnClickResource event. While
 * placeholders from KeepPlace hold the row still, landed resources queue in _waiting, and OnFrame
 * closes the gaps and adds the queued cards after a spell without touches.
 */
namespace Fernhallow.Village;

/// <summary>The strip on which everything lands that visitors make, to be sold.</summary>
public sealed class ResourceBarController : Component
{
    private const float SecondsOfCalm = 0.7f;

    private readonly List<SceneObject> _gaps = [];
    /// <summary>
    /// Landed while a gap was open. They already count in _CurrentResources though they have no
    /// card yet.
    /// </summary>
    private readonly List<BuildingResourceData> _waiting = [];
    private double _calmAt;

    /// <summary>The icons that wait. Its first child is a fixed one.</summary>
    public required SceneObject _ResourceContainer { get; init; }
    public ResourceBarData _BarData { get; init; } = Resources.Load<ResourceBarData>(ResourceBarData.FILE_NAME)!;
    public int _MaxButtonsOnBar { get; init; } = 8;
    public int _CurrentResources { get; private set; }

    public void OnResourceSpwaned(BuildingResourceData resourceData, Vector2 spawnPosition)
    {
        var config = ParticlesUIManager.instance.CoinsConfig;
        config.SetSpawnPointFromWorldPoint(spawnPosition);
        config.SetTargetPointFromCanvasPoint(ParticleUISpot.GetSpotById(ParticleUIKeys.RESOURCE_BAR_TARGET_SPOT_KEY));
        ParticlesUIManager.instance.SpawnParticles(
            ParticleUIKeys.RESOURCE_PARTICLE_PREFAB_KEY, 1, config, particle => particle.Part<Image>().Picture = resourceData.Icon, _ =>
        {
            // The new resource is counted before its card exists, so the check below can sell only
            // older cards, never this one.
            _CurrentResources++;
            CheckForMaxResources();
            if (_gaps.Count > 0) _waiting.Add(resourceData); // one more card would move all others
            else CreateResource(resourceData);
        });
    }

    /// <summary>A card that is sold leaves its place empty for a moment: the next one must not slide under the finger.</summary>
    public void KeepPlace(SceneObject card)
    {
        var gap = new SceneObject("Gap") { Rect = RectLayout.Center(card.Transform.Size.X, card.Transform.Size.Y) };
        // Read before the gap joins the row, so that the gap takes over exactly this index.
        var place = card.SiblingIndex;
        _ResourceContainer.Children.Add(gap);
        gap.SiblingIndex = place;
        _gaps.Add(gap);
        _calmAt = Time.Seconds + SecondsOfCalm;
    }

    public void OnClickResource(ResourceBarObjectUI resourceObject) => _CurrentResources--;

    protected override void OnStarted()
    {
        Listen(() => CharacterRequest.OnResourceSpawned += OnResourceSpwaned,
            () => CharacterRequest.OnResourceSpawned -= OnResourceSpwaned);
        Listen(() => ResourceBarObjectUI.OnClickResource += OnClickResource, () => ResourceBarObjectUI.OnClickResource -= OnClickResource);
    }

    protected override void OnFrame()
    {
        if (_gaps.Count == 0) return;
        // A finger on the screen starts the wait again: a gap made at 10.0 would close at 10.7,
        // but with a touch lasting until 10.5 it closes at about 11.2.
        if (Fingers.Count > 0) _calmAt = Time.Seconds + SecondsOfCalm;
        if (Time.Seconds < _calmAt) return;
        foreach (var gap in _gaps) gap.Destroy();
        _gaps.Clear();
        foreach (var resource in _waiting) CreateResource(resource);
        _waiting.Clear();
    }

    private void CreateResource(BuildingResourceData resource)
    {
        var icon = PoolManager.Instance.GetPrefabPool(PoolKeys.ResourceBarIconButton).Spawn();
        icon.SetParent(_ResourceContainer, keepWorld: false);
        icon.SiblingIndex = _ResourceContainer.Children.Count - 1;
        // Cards come from a pool, so one may still carry the scale of its last use.
        icon.Transform.Scale = Vector2.One;
        icon.Get<ResourceBarObjectUI>()!.SetData(resource, _BarData.ResourceDuration, _BarData.TimeToHalfPrice);
    }

    /// <summary>The oldest ones make room, at half price.</summary>
    private void CheckForMaxResources()
    {
        // With room for 8, the ninth landing makes the count 9 and the loop sells from the left
        // until OnClickResource has brought it back to 8. A lone resource stays, even if the limit
        // is 0.
        if (_CurrentResources <= _MaxButtonsOnBar || _CurrentResources < 2) return;
        for (var i = 1; i < _ResourceContainer.Children.Count; i++)
        {
            // Gaps have no ResourceBarObjectUI and clicked cards are already on their way out, so
            // both are passed over.
            if (_ResourceContainer.Children[i].Get<ResourceBarObjectUI>() is not { Clicked: false } icon) continue;
            icon.ForceSell();
            if (_CurrentResources <= _MaxButtonsOnBar) return;
        }
    }
}
