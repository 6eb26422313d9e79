/*
 * Maps the fill of one image to a parameter of another in each frame. OnStarted looks up the
 * parameters once, and if they or the named one are missing, it logs an error and disables the
 * component.
 */
namespace Fernhallow;

/// <summary>Sets a parameter of an image to the amount by which another image is filled.</summary>
public sealed class FillImageSpriteChange : Component
{
    private SpriteParameters? materialToChange;

    public Image? imageToFill { get; set; }
    public Image? imageToChange { get; set; }
    public float minValue { get; set; }
    public float maxValue { get; set; } = 1;
    public string floatPropertyName { get; set; } = "_ManualFrame";

    protected override void OnStarted()
    {
        if (imageToChange?.Parameters is { } numbers && numbers.Has(floatPropertyName))
        {
            materialToChange = numbers;
            return;
        }
        Log.Error("No se pudo encontrar el material o la propiedad flotante en la imagen a cambiar.");
        Enabled = false;
    }

    protected override void OnFrame()
    {
        if (imageToFill == null || materialToChange == null) return;
        // With a range from 2 to 10, a fill of 0.25 gives 2 + 0.25 * 8 = 4.
        materialToChange[floatPropertyName] = minValue + Math.Clamp(imageToFill.FillAmount, 0, 1) * (maxValue - minValue);
    }
}
