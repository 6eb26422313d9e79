namespace Fernhallow;

/// <summary>A row that expands when it is clicked. Only one row of a list is expanded at a time.</summary>
public abstract class ExpandableRow : Component
{
    internal const float HeaderHeight = 62;

    private static readonly ResetAtRestart _reset = new(static () => LastPressed = null);

    /// <summary>The expanded row, or null.</summary>
    public static ExpandableRow? LastPressed { get; private set; }

    /// <summary>Content that is only visible while the row is expanded.</summary>
    public required SceneObject Panel { get; init; }

    /// <summary>Height of the <see cref="Panel"/>.</summary>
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

    /// <param name="head">Content that is always visible.</param>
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
