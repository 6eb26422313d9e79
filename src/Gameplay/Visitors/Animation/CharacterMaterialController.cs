namespace Fernhallow;

/// <summary>Switches the village's lighting on or off for a figure. Windows show figures without it, in their own colours.</summary>
public sealed class CharacterMaterialController : Component
{
    public void SetCharacterMaterials(bool useNormalMaterial) => Require<Figure>().Lit = useNormalMaterial;
}
