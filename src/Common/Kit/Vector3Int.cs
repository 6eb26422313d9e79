/*
 * Gives the village grid two small value types for whole-number positions and sizes. Arithmetic
 * works field by field and returns a new value, so neither operand changes. In both types the
 * operators and the untyped Equals lead to the typed Equals, which alone decides what counts as
 * equal. A field added to that comparison belongs in the operators that build new values too.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Position of a cell in the village's grid. The fields are saved.</summary>
public struct Vector3Int(int x, int y, int z = 0) : IEquatable<Vector3Int>
{
    [Holds("int -999..999")]
    public int x = x;
    [Holds("int -999..999")]
    public int y = y;
    public int z = z;

    public static Vector3Int operator +(Vector3Int a, Vector3Int b) => new(a.x + b.x, a.y + b.y, a.z + b.z);

    public static Vector3Int operator -(Vector3Int a, Vector3Int b) => new(a.x - b.x, a.y - b.y, a.z - b.z);

    public static bool operator ==(Vector3Int a, Vector3Int b) => a.Equals(b);

    public static bool operator !=(Vector3Int a, Vector3Int b) => !a.Equals(b);

    public readonly bool Equals(Vector3Int other) => x == other.x && y == other.y && z == other.z;

    public override readonly bool Equals(object? obj) => obj is Vector3Int other && Equals(other);

    /// <summary>
    /// Equal cells must give equal hashes, so this may use only fields that Equals compares. The
    /// shifts move y and z to other bits than x: (1, 2, 3) gives 1 ^ 32 ^ 805306368 = 805306401.
    /// </summary>
    public override readonly int GetHashCode() => x ^ (y << 4) ^ (y >> 28) ^ (z >> 4) ^ (z << 28);

    /// <summary>
    /// The invariant culture keeps the minus sign the same in each system language, as in "(-3, 4,
    /// 0)".
    /// </summary>
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x}, {y}, {z})");
}

/// <summary>Size in cells, such as the ground that a building covers.</summary>
public struct Vector2Int(int x, int y) : IEquatable<Vector2Int>
{
    public int x = x;
    public int y = y;

    public static Vector2Int operator +(Vector2Int a, Vector2Int b) => new(a.x + b.x, a.y + b.y);

    public static bool operator ==(Vector2Int a, Vector2Int b) => a.Equals(b);

    public static bool operator !=(Vector2Int a, Vector2Int b) => !a.Equals(b);

    public readonly bool Equals(Vector2Int other) => x == other.x && y == other.y;

    public override readonly bool Equals(object? obj) => obj is Vector2Int other && Equals(other);

    public override readonly int GetHashCode() => HashCode.Combine(x, y);

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x}, {y})");
}
