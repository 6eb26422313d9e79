namespace Fernhallow;

/// <summary>Switches the village's lighting on or off for the player's figure.</summary>
public sealed class AvatarMaterialController : Component
{
    /// <summary>Light around the figure at night. Dark hair and skin would otherwise be hard to see on the dark ground.</summary>
    internal SceneObject? Halo { get; init; }

    public void SetMaterials(bool useLitMaterials)
    {
        Require<Figure>().Lit = useLitMaterials;
        Halo?.Active = useLitMaterials;
    }
}
