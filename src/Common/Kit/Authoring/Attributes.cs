namespace Fernhallow;

/// <summary>Names the type of data asset that the marked <see cref="AssetCreationInfo"/> describes.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CustomAssetCreationInfoAttribute(Type targetType) : Attribute
{
    public Type TargetType { get; } = targetType;
}
