namespace Fernhallow;

/// <summary>Lets a small button answer taps beside it, through an unseen image that is larger than the button.</summary>
public sealed class ButtonResizer : Component
{
    /// <summary>Half of this share of the button's size is added to each of its two measures.</summary>
    public float scaleMutiplier { get; set; }

    /// <summary>The button: this object unless set.</summary>
    public Transform rectTransform { get => field ?? Owner.Transform; set; } = null!;

    public void Create()
    {
        var button = rectTransform;
        var area = new SceneObject("ResizedButton")
        {
            Rect = new RectLayout(Vector2.Zero, Vector2.One, RectLayout.Middle, Vector2.Zero, button.Rect.Size * scaleMutiplier * 0.5f),
            Components = { new Image { Tint = new Color(0, 0, 0, 0) } },
        };
        area.SetParent(button.Owner, keepWorld: false);
    }

    protected override void OnCreated() => Create();
}
