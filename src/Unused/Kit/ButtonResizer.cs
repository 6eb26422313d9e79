namespace Fernhallow;

/// <summary>Enlarges the area in which a button can be tapped, with an invisible image around the button.</summary>
public sealed class ButtonResizer : Component
{
    /// <summary>Decides how much larger than the button the area is. With 0.5, the area is a quarter wider and higher.</summary>
    public float scaleMutiplier { get; set; }

    /// <summary>Transform of the button. If it isn't set, the button is the object of this component.</summary>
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
