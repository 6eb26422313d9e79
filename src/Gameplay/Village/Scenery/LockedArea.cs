namespace Fernhallow;

/// <summary>Wild wood over an area that is still closed. It vanishes in clouds of dust when the area opens.</summary>
public sealed class LockedArea : Component
{
    private const float SecondsToClear = 0.9f;

    public required GridArea Area { get; init; }

    /// <summary>Bushes, trees and the sign.</summary>
    public required SceneObject Growth { get; init; }

    /// <summary>The dark ground.</summary>
    public required TileLayer Shade { get; init; }

    /// <summary>Clouds of fog.</summary>
    public required SceneObject Fog { get; init; }

    /// <summary>What adorns the area once it is open.</summary>
    public required SceneObject Decorations { get; init; }

    protected override void OnCreated()
    {
        Listen(Area, a => a.OnFinishInitialization += OnKnown, a => a.OnFinishInitialization -= OnKnown);
        Listen(Area, a => a.OnUnlockedStateUpdate += OnChanged, a => a.OnUnlockedStateUpdate -= OnChanged);
    }

    private void OnKnown(GridArea area)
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
        foreach (var find in Decorations.GetBelow<HiddenReward>()) find.Announce();
        Shade.FadeTo(0, SecondsToClear);
        foreach (var cloud in Fog.Children) cloud.Get<SpriteRenderer>()?.FadeTo(0, SecondsToClear);
        foreach (var plant in Growth.Children) plant.Transform.ScaleTo(0, 0.35f, Dice.Float(0, 0.45f)).With(Ease.InBack);
        Shade.Owner.Destroy(after: SecondsToClear + 0.1f);
        Owner.Destroy(after: SecondsToClear + 0.1f);
    }
}
