namespace Fernhallow;

/// <summary>Lets the light of the village shine on the avatar, or not.</summary>
public sealed class AvatarMaterialController : Component
{
    public void SetMaterials(bool useLitMaterials) => Require<Figure>().Lit = useLitMaterials;
}
