namespace Fernhallow;

/// <summary>Figure at a special building that always plays the building's animation. It stands at the position of this object.</summary>
public sealed class SpecialBuildingCharacter : Component
{
    public required Figure Figure { get; init; }
    public required BuildingData _BuildingData { get; init; }

    public void PlayAnimation() => Figure.Play(_BuildingData.BuildingAnimationKeys);

    /// <summary>Creates the builder of a construction site: a mouse with a pot as a helmet.</summary>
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

    // The figure is not a child of the building. Otherwise the building would sort the figure's sprites together with its own, and mix up
    // the parts of the face.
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
