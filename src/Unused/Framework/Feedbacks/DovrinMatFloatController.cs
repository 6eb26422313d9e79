namespace Fernhallow;

/// <summary>Sets one named number of something drawn. Events and animations are bound to it.</summary>
public sealed class DovrinMatFloatController : Component
{
    /// <summary>The numbers that the drawn things share.</summary>
    public SpriteParameters? material { get; set; }

    public string floatName { get; set; } = "";

    public void DovrinMatSetFloatValue(float value)
    {
        if (material != null && floatName.Length > 0) material[floatName] = value;
    }
}
