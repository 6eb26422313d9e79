namespace Fernhallow;

/// <summary>A row that shows more of itself when it is pressed. One of a list is unfolded at a time.</summary>
public abstract class ExpandableRow : Component
{
    internal const float HeaderHeight = 62;

    private static readonly ResetAtRestart _reset = new(static () => LastPressed = null);

    /// <summary>The one that is unfolded now.</summary>
    public static ExpandableRow? LastPressed { get; private set; }

    /// <summary>What is seen only while it is unfolded.</summary>
    public required SceneObject Panel { get; init; }

    /// <summary>How much room that takes.</summary>
    public required float PanelHeight { get; init; }

    public bool IsOpen => Panel.Active;

    public void OnClickOption()
    {
        if (IsOpen) CloseOption();
        else OpenOption();
    }

    public virtual void OpenOption()
    {
        if (LastPressed.Alive()) LastPressed.Expand(false);
        LastPressed = this;
        Expand(true);
    }

    public virtual void CloseOption()
    {
        LastPressed = null;
        Expand(false);
    }

    internal static SceneObject CreatePanel(params IEnumerable<SceneObject> children) =>
        Ui.Container("Panel", RectLayout.Fill(top: HeaderHeight), children).Hidden();

    /// <param name="head">What is always seen.</param>
    internal SceneObject Compose(params IEnumerable<SceneObject> head)
    {
        var press = new Button { PressDepth = 0, HoverScale = 1 };
        press.Clicked += OnClickOption;
        var plate =
            new SceneObject("Head") { Rect = RectLayout.Row(1, HeaderHeight), Components = { new Image { Tint = Color.Clear }, press } };
        return DevUi.Row(HeaderHeight, [plate, .. head, Panel]).With(this);
    }

    protected virtual void Expand(bool isOpen)
    {
        Panel.Active = isOpen;
        Owner.Rect = Owner.Rect with { Size = Owner.Rect.Size with { Y = isOpen ? HeaderHeight + PanelHeight : HeaderHeight } };
    }
}
