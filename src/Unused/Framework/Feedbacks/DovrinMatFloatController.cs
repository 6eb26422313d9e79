namespace Fernhallow;

/// <summary>Sets a parameter of sprites when an event or an animation calls it.</summary>
public sealed class DovrinMatFloatController : Component
{
    /// <summary>Parameters that the sprites share.</summary>
    public SpriteParameters? material { get; set; }

    public string floatName { get; set; } = "";

    public void DovrinMatSetFloatValue(float value)
    {
        if (material != null && floatName.Length > 0) material[floatName] = value;
    }
}
