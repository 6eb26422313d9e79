namespace Fernhallow;

/// <summary>Wild plants and fog over a closed area. They disappear when the area opens.</summary>
public sealed class LockedArea : Component
{
    private const float SecondsToClear = 0.9f;

    public required GridArea Area { get; init; }

    /// <summary>Parent of the bushes, the trees and the sign.</summary>
    public required SceneObject Growth { get; init; }

    /// <summary>Dark ground of the closed area.</summary>
    public required TileLayer Shade { get; init; }

    /// <summary>Parent of the clouds of fog.</summary>
    public required SceneObject Fog { get; init; }

    /// <summary>Decorations that are visible once the area is open.</summary>
    public required SceneObject Decorations { get; init; }

    protected override void OnCreated()
    {
        Listen(Area, a => a.OnFinishInitialization += OnInitialised, a => a.OnFinishInitialization -= OnInitialised);
        Listen(Area, a => a.OnUnlockedStateUpdate += OnChanged, a => a.OnUnlockedStateUpdate -= OnChanged);
    }

    private void OnInitialised(GridArea area)
    {
        if (!area.IsUnlocked) return;
        Decorations.Active = true;
        Shade.Owner.Destroy();
        Owner.Destroy();
    }

    private void OnChanged(GridArea area)
    {
        if (!area.IsUnlocked) return;
        Decorations.Active = true;
        foreach (var reward in Decorations.GetBelow<HiddenReward>()) reward.Announce();
        Shade.FadeTo(0, SecondsToClear);
        foreach (var cloud in Fog.Children) cloud.Get<SpriteRenderer>()?.FadeTo(0, SecondsToClear);
        foreach (var plant in Growth.Children) plant.Transform.ScaleTo(0, 0.35f, Dice.Float(0, 0.45f)).With(Ease.InBack);
        Shade.Owner.Destroy(after: SecondsToClear + 0.1f);
        Owner.Destroy(after: SecondsToClear + 0.1f);
    }
}
