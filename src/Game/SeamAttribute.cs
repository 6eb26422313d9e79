namespace Fernhallow;

/// <summary>Marks a type whose subsystem is still to come. It answers truthfully that there is nothing yet.</summary>
/// <param name="missing">What has to be built in its place.</param>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Interface | AttributeTargets.Enum, Inherited = false)]
public sealed class SeamAttribute(string missing) : Attribute
{
    public string Missing { get; } = missing;
}
