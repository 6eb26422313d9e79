/*
 * Keeps a set of flags in one integer, which decides combination, equality and hash code.
 */
namespace Fernhallow;

/// <summary>Example of flags that are objects. Combinations with the same value are equal.</summary>
public sealed class MyFlags(int value)
{
    public static readonly MyFlags None = new(0);
    public static readonly MyFlags Flag1 = new(1);
    public static readonly MyFlags Flag2 = new(2);
    public static readonly MyFlags Flag3 = new(4);
    public static readonly MyFlags Flag4 = new(8);

    private readonly int value = value;

    public static MyFlags operator |(MyFlags left, MyFlags right) => new(left.value | right.value);

    public static bool operator ==(MyFlags? left, MyFlags? right) => left?.value == right?.value;

    public static bool operator !=(MyFlags? left, MyFlags? right) => !(left == right);

    /// <summary>
    /// True if each bit of the flag is set. Flag1 | Flag3 has the value 5, so it contains Flag3 (5
    /// &amp; 4 is 4) but not Flag2 (5 &amp; 2 is 0). None is contained in every value.
    /// </summary>
    public bool HasFlag(MyFlags flag) => (value & flag.value) == flag.value;

    public override bool Equals(object? obj) => obj is MyFlags other && other == this;

    public override int GetHashCode() => value.GetHashCode();
}
