namespace Fernhallow.Engine;

/// <summary>
/// Says what the value of a field in authored data refers to, in the words in which tables say it of their columns:
/// <c>[Holds("picture")]</c>. The checks of the content look it up; the game itself doesn't need it.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class HoldsAttribute(string kind) : Attribute
{
    public string Kind => kind;
}
