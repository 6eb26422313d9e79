/*
 * Offers one fixed pair of eyes as a choice and passes presses on as OnEyeShapeSelected.
 */
namespace Fernhallow;

public sealed class AvatarEyesShapeButton : ChoiceButton<AvatarEyesShapeButton>
{
    public event Action<AvatarEyesShapeButton>? OnEyeShapeSelected { add => Pressed += value; remove => Pressed -= value; }

    public required StoreClotheItemData EyesShape { get; init; }
    public required Image _EyeImage { get; init; }

    public void SelectEyeShape() => Press();

    protected override void OnCreated()
    {
        // The base method connects the click to Press.
        base.OnCreated();
        _EyeImage.Sprite = EyesShape.Icon;
    }
}
