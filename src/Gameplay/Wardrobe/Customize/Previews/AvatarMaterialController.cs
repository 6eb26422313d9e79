namespace Fernhallow;

/// <summary>Switches the village's lighting on or off for the player's figure.</summary>
public sealed class AvatarMaterialController : Component
{
    public void SetMaterials(bool useLitMaterials) => Require<Figure>().Lit = useLitMaterials;
}
