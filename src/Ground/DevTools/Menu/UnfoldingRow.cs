namespace Fernhallow;

/// <summary>A row that shows more of itself when it is pressed. One of a list is unfolded at a time.</summary>
public abstract class UnfoldingRow : Component
{
    internal const float Head = 62;

    private static readonly ResetAtRestart _reset = new(static () => LastPressed = null);

    /// <summary>The one that is unfolded now.</summary>
    public static UnfoldingRow? LastPressed { get; private set; }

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
        if (LastPressed.Alive()) LastPressed.Unfold(false);
        LastPressed = this;
        Unfold(true);
    }

    public virtual void CloseOption()
    {
        LastPressed = null;
        Unfold(false);
    }

    internal static SceneObject Area(params IEnumerable<SceneObject> children) =>
        Ui.Area("Panel", RectLayout.Fill(top: Head), children).Hidden();

    /// <param name="head">What is always seen.</param>
    internal SceneObject Compose(params IEnumerable<SceneObject> head)
    {
        var press = new Button { PressDepth = 0, HoverScale = 1 };
        press.Clicked += OnClickOption;
        var plate = new SceneObject("Head") { Rect = RectLayout.Row(1, Head), Components = { new Image { Tint = Color.Clear }, press } };
        return Dev.Row(Head, [plate, .. head, Panel]).With(this);
    }

    protected virtual void Unfold(bool isOpen)
    {
        Panel.Active = isOpen;
        Owner.Rect = Owner.Rect with { Size = Owner.Rect.Size with { Y = isOpen ? Head + PanelHeight : Head } };
    }
}
