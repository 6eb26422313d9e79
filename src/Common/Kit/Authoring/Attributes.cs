namespace Fernhallow;

/// <summary>Names the kind of asset whose making the marked record describes.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CustomAssetCreationInfoAttribute(Type targetType) : Attribute
{
    public Type TargetType { get; } = targetType;
}
