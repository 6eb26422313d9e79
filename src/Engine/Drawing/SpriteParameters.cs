using System.Collections;

namespace Fernhallow.Engine;

/// <summary>
/// Named numbers and sprites of a renderer. The names that this class declares change the appearance of the renderer. All other names only
/// matter to the code that reads them. Several renderers can share one instance, so that a change affects all of them.
/// </summary>
public sealed class SpriteParameters : IEnumerable<KeyValuePair<string, float>>
{
    /// <summary>Position of a soft wave of light on the drawing, from 0 to 1. The wave is invisible at both ends.</summary>
    public const string Wave = "Wave";

    /// <summary>Strength of a white flash. At 0, the drawing has its own colours, at 1, it is white.</summary>
    public const string Flash = "Flash";

    /// <summary>Strength of a shimmer in all colours, from 0 to 1. The colours move with <see cref="Wave"/>.</summary>
    public const string Rainbow = "_IsHolographic";

    /// <summary>
    /// Sprite with other colours for the shimmer. It is repeated across the drawing, like <see cref="PatternSprite"/> and
    /// <see cref="ScrollSprite"/>.
    /// </summary>
    public const string RainbowSprite = "_RainbowTex";

    /// <summary>Sprite that limits the shimmer to its opaque parts.</summary>
    public const string PatternSprite = "_PatternTex";

    /// <summary>Above 0, the shimmer is visible only where <see cref="PatternSprite"/> is transparent.</summary>
    public const string InvertPattern = "_InvertPattern";

    /// <summary>Sprite that limits the shimmer like <see cref="PatternSprite"/>, but moves with <see cref="Wave"/>.</summary>
    public const string ScrollSprite = "_ScrollTex";

    private readonly Dictionary<string, float> _numbers = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Sprite> _sprites = new(StringComparer.Ordinal);

    /// <summary>Number with this name. A number that was never set is 0, which changes nothing.</summary>
    public float this[string name]
    {
        get => _numbers.GetValueOrDefault(name);
        set => _numbers[name] = value;
    }

    /// <summary>Whether at least one effect is visible.</summary>
    internal bool HasVisibleEffect => this[Flash] > 0 || this[Rainbow] > 0 || this[Wave] is > 0 and < 1;

    public bool Has(string name) => _numbers.ContainsKey(name);

    public void Add(string name, float number) => _numbers[name] = number;

    public Sprite? SpriteOf(string name) => _sprites.GetValueOrDefault(name);

    /// <param name="sprite">New sprite. Null removes the old one.</param>
    public void SetSprite(string name, Sprite? sprite)
    {
        if (sprite == null) _sprites.Remove(name);
        else _sprites[name] = sprite;
    }

    public IEnumerator<KeyValuePair<string, float>> GetEnumerator() => _numbers.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
