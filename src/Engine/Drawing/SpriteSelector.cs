namespace Fernhallow.Engine;

/// <summary>Gives the sprite beside it the picture that a library holds under a category and a label; an unknown pair draws
/// nothing.</summary>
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

    /// <summary>Looks the picture up again, for example after the library has got new ones.</summary>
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
