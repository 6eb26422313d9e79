namespace Fernhallow.Engine;

/// <summary>Sprites by category and label, so that a figure can change its clothes by name.</summary>
public sealed class SpriteLibrary
{
    private readonly Dictionary<string, Dictionary<string, Sprite>> _categories = new(StringComparer.Ordinal);

    /// <summary>Number that grows with every change of the library.</summary>
    internal int Version { get; private set; }

    public IEnumerable<string> Categories => _categories.Keys;

    public Sprite? Find(string category, string label) =>
        _categories.TryGetValue(category, out var labels) ? labels.GetValueOrDefault(label) : null;

    public SpriteLibrary Add(string category, string label, Sprite sprite)
    {
        if (!_categories.TryGetValue(category, out var labels)) _categories[category] = labels = new(StringComparer.Ordinal);
        labels[label] = sprite;
        Version++;
        return this;
    }
}
