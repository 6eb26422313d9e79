namespace Fernhallow.Visitors;

/// <summary>A figure that belongs to a special building and always does what is done there.</summary>
public sealed class SpecialBuildingCharacter : Component
{
    public required Figure Figure { get; init; }
    public required BuildingData _BuildingData { get; init; }

    public void PlayAnimation() => Figure.Play(_BuildingData.BuildingAnimation);

    protected override void OnStarted() => PlayAnimation();
}
