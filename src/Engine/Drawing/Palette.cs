using System.Collections;

namespace Fernhallow.Engine;

/// <summary>
/// Named colours, such as those of a figure's skin and hair. Several renderers can share one palette, so that a change affects all of them.
/// </summary>
public sealed class Palette : IEnumerable<KeyValuePair<string, Color>>
{
    private readonly Dictionary<string, Color> _colors = new(StringComparer.Ordinal);

    /// <summary>Colour with this name. A colour that was never set is white, which changes nothing.</summary>
    public Color this[string name]
    {
        get => _colors.GetValueOrDefault(name, Color.White);
        set => _colors[name] = value;
    }

    public bool Has(string name) => _colors.ContainsKey(name);

    public void Add(string name, Color color) => _colors[name] = color;

    public IEnumerator<KeyValuePair<string, Color>> GetEnumerator() => _colors.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
