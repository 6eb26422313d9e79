using System.Collections;

namespace Fernhallow.Engine;

/// <summary>
/// Named numbers and pictures of something drawn. Those named here change its look; what others mean is up to whoever reads them.
/// Give one instance to several sprites, and a change shows on all of them.
/// </summary>
public sealed class SpriteParameters : IEnumerable<KeyValuePair<string, float>>
{
    /// <summary>How far a soft wave of light has run over the whole drawing. At 0 and at 1 it is out of sight.</summary>
    public const string Wave = "Wave";

    /// <summary>From the drawing's own colours, 0, to white, 1.</summary>
    public const string Flash = "Flash";

    /// <summary>How strongly it shimmers in all colours, from 0 to 1. They run with <see cref="Wave"/>.</summary>
    public const string Rainbow = "_IsHolographic";

    /// <summary>A picture with other colours for the rainbow. It is laid over the drawing like tiles, as the other two are.</summary>
    public const string RainbowSprite = "_RainbowTex";

    /// <summary>The rainbow is seen only where this picture has ink.</summary>
    public const string PatternSprite = "_PatternTex";

    /// <summary>Above 0 it is seen only beside the ink of its pattern.</summary>
    public const string InvertPattern = "_InvertPattern";

    /// <summary>The same as the pattern, but running with <see cref="Wave"/>.</summary>
    public const string ScrollSprite = "_ScrollTex";

    private readonly Dictionary<string, float> _numbers = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Sprite> _sprites = new(StringComparer.Ordinal);

    /// <summary>A number that was never set is 0 and so changes nothing.</summary>
    public float this[string name]
    {
        get => _numbers.GetValueOrDefault(name);
        set => _numbers[name] = value;
    }

    /// <summary>True when one of them is to be seen.</summary>
    internal bool HasVisibleEffect => this[Flash] > 0 || this[Rainbow] > 0 || this[Wave] is > 0 and < 1;

    public bool Has(string name) => _numbers.ContainsKey(name);

    public void Add(string name, float number) => _numbers[name] = number;

    public Sprite? SpriteOf(string name) => _sprites.GetValueOrDefault(name);

    /// <param name="sprite">Null takes it away.</param>
    public void SetSprite(string name, Sprite? sprite)
    {
        if (sprite == null) _sprites.Remove(name);
        else _sprites[name] = sprite;
    }

    public IEnumerator<KeyValuePair<string, float>> GetEnumerator() => _numbers.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
