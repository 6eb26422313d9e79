namespace Fernhallow;

/// <summary>Lets the light of the village shine on a figure, or not: on a stage it has its own colours.</summary>
public sealed class CharacterMaterialController : Component
{
    public void SetCharacterMaterials(bool useNormalMaterial) => Require<Figure>().Lit = useNormalMaterial;
}
