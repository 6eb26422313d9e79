namespace Fernhallow.Engine;

/// <summary>
/// Names the kind of content to which a field of an asset refers, such as <c>[Holds("picture")]</c>. The columns of tables have the same
/// kinds. Only the tests of the content read this attribute.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class HoldsAttribute(string kind) : Attribute
{
    public string Kind => kind;
}
