namespace Fernhallow.Engine;

/// <summary>
/// Tells to which kind of content the value of a field in an asset refers: <c>[Holds("picture")]</c>. Tables use the same words for their
/// columns. Only the tests of the content read this attribute.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class HoldsAttribute(string kind) : Attribute
{
    public string Kind => kind;
}
