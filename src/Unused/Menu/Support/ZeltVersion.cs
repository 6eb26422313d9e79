using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Version with four numbers, which can be read from any text that contains numbers.</summary>
public sealed partial class ZeltVersion
{
    private readonly int[] codeVersion = new int[4];

    public ZeltVersion(int major = 0, int minor = 0, int build = 0, int revision = 0) => SetVersion(major, minor, build, revision);

    public ZeltVersion(string value) => SetVersion(value);

    public int Major => codeVersion[0];
    public int Minor => codeVersion[1];
    public int Build => codeVersion[2];
    public int Revision => codeVersion[3];

    public void SetVersion(int major = 0, int minor = 0, int build = 0, int revision = 0) =>
        (codeVersion[0], codeVersion[1], codeVersion[2], codeVersion[3]) = (major, minor, build, revision);

    /// <exception cref="OverflowException">One of the numbers is too large.</exception>
    public void SetVersion(string value)
    {
        var numbers = Digits().Matches(value);
        for (var i = 0; i < codeVersion.Length; i++)
            codeVersion[i] = i < numbers.Count ? int.Parse(numbers[i].ValueSpan, CultureInfo.InvariantCulture) : 0;
    }

    /// <summary>The numbers of the version. The array is not a copy.</summary>
    public int[] GetArray() => codeVersion;

    public override string ToString() => string.Join('.', codeVersion);

    public override bool Equals(object? obj) => obj is ZeltVersion other && codeVersion.AsSpan().SequenceEqual(other.codeVersion);

    public override int GetHashCode() => HashCode.Combine(Major, Minor, Build, Revision);

    /// <summary>Increases the last number of the version. The operator changes its operand instead of creating a new version.</summary>
    public static ZeltVersion operator ++(ZeltVersion version)
    {
        version.codeVersion[3]++;
        return version;
    }

    public static bool operator <(ZeltVersion a, ZeltVersion b) => Compare(a, b) < 0;

    public static bool operator >(ZeltVersion a, ZeltVersion b) => Compare(a, b) > 0;

    public static bool operator <=(ZeltVersion a, ZeltVersion b) => Compare(a, b) <= 0;

    public static bool operator >=(ZeltVersion a, ZeltVersion b) => Compare(a, b) >= 0;

    public static bool operator ==(ZeltVersion? a, ZeltVersion? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(ZeltVersion? a, ZeltVersion? b) => !(a == b);

    private static int Compare(ZeltVersion a, ZeltVersion b) => a.codeVersion.AsSpan().SequenceCompareTo(b.codeVersion);

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Digits();
}
