namespace Fernhallow;

/// <summary>A figure that belongs to a special building and always does what is done there. It stands where this object is.</summary>
public sealed class SpecialBuildingCharacter : Component
{
    public required Figure Figure { get; init; }
    public required BuildingData _BuildingData { get; init; }

    public void PlayAnimation() => Figure.Play(_BuildingData.BuildingAnimationKeys);

    /// <summary>Somebody small with a pot for a helmet, who builds what neighbours have asked for.</summary>
    internal static SceneObject Builder(BuildingData site, Vector2 at)
    {
        var figure = new Figure
        {
            Drawing = "figure-mouse", Size = 0.66f, Outfit = ["clothes-shirt-flannel", "clothes-pants-dungarees", "clothes-head-pot"],
        };
        figure.Palette["skin"] = Color.Hex("#C99A6B");
        _ = new SceneObject("Builder") { Components = { figure } };
        return new SceneObject("Builder's place")
        {
            Position = at,
            Components = { new SpecialBuildingCharacter { Figure = figure, _BuildingData = site } },
        };
    }

    // Not below the building: all that hangs there is laid over each other anew wherever it is put, and a face would come apart.
    protected override void OnCreated() => Scenes.Add(Figure.Owner.Hidden());

    protected override void OnEnabled()
    {
        Figure.Owner.Active = true;
        Follow();
        PlayAnimation();
    }

    protected override void OnLateFrame() => Follow();

    protected override void OnDisabled()
    {
        if (Figure.Alive()) Figure.Owner.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Figure.Alive()) Figure.Owner.Destroy();
    }

    private void Follow()
    {
        var (place, building) = (Figure.Owner.Transform, Owner.Parent ?? Owner);
        place.WorldPosition = Owner.Transform.WorldPosition;
        place.WorldDepth = building.Transform.WorldDepth - 0.01f;
    }
}
