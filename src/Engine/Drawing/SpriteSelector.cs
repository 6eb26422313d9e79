namespace Fernhallow.Engine;

/// <summary>
/// Sets the sprite of the <see cref="SpriteRenderer"/> on the same object. The sprite comes from a library, by category and label. An
/// unknown combination shows nothing.
/// </summary>
public sealed class SpriteSelector : Component, IHasLabel
{
    public SpriteLibrary? Library { get; set => Change(ref field, value); }

    public string Category { get; set => Change(ref field, value); } = "";

    public string Label { get; set => Change(ref field, value); } = "";

    public void Choose(string category, string label)
    {
        Category = category;
        Label = label;
    }

    /// <summary>Updates the sprite, for example after the library has changed.</summary>
    public void Resolve()
    {
        if (HasOwner && Owner.Get<SpriteRenderer>() is { } sprite) sprite.Sprite = Library?.Find(Category, Label);
    }

    protected override void OnCreated() => Resolve();

    private void Change<T>(ref T field, T value)
    {
        field = value;
        Resolve();
    }
}
