namespace Fernhallow;

/// <summary>
/// Switches the village's lighting on or off for a figure. Figures in menu windows are shown without this lighting, in their own colours.
/// </summary>
public sealed class CharacterMaterialController : Component
{
    public void SetCharacterMaterials(bool useNormalMaterial) => Require<Figure>().Lit = useNormalMaterial;
}
