namespace Fernhallow.Engine;

/// <summary>
/// Control that chooses one of several texts by its index. It shows the text in its part "Label", and opens a list when it is clicked.
/// </summary>
public sealed class Dropdown() : ValueControl<int>(0), IClicked
{
    private SceneObject? _list;

    public IReadOnlyList<string> Options
    {
        get;
        set
        {
            field = value;
            if (!HasOwner || !Owner.ActiveInScene) return;
            SetQuietly(Value);
            Refresh();
        }
    } = [];

    /// <summary>
    /// Creates the panel of the list. The rows are added to its part "Content", or to the panel itself if there is no such part.
    /// </summary>
    public Func<SceneObject> MakeList { get; set; } = static () => new SceneObject("List") { Components = { new Image() } };

    /// <summary>
    /// Creates the row for an option, with the height of its rectangle. The second argument tells whether the option is chosen.
    /// </summary>
    public Func<string, bool, SceneObject> MakeItem { get; set; } = static (text, _) => new SceneObject(text)
    {
        Rect = RectLayout.Row(1, 48),
        Components = { new Label { Text = text } },
    };

    /// <summary>Number of rows that are visible at once. A longer list scrolls.</summary>
    public int MaxRows { get; set; } = 6;

    public bool IsOpen => _list.Alive();

    /// <summary>Opens the list on top of everything else on this canvas. A touch outside of the list closes it.</summary>
    public void Open()
    {
        if (IsOpen || Options.Count == 0) return;
        var root = Owner;
        for (var at = Owner; at != null; at = at.Parent) root = at.Get<Canvas>() != null ? at : root;
        var panel = MakeList();
        var content = panel.Child("Content") ?? panel;
        var height = 0f;
        for (var i = 0; i < Options.Count; i++)
        {
            var index = i;
            var item = MakeItem(Options[i], i == Value);
            var rowHeight = item.Rect.Size.Y;
            item.Rect = RectLayout.Row(1, rowHeight, -height);
            var button = item.Get<Button>() ?? item.Add<Button>();
            if (item.Get<Image>() == null && item.Get<Label>() is { } label) label.TakesTouches = true;
            button.Clicked += () => Choose(index);
            content.Children.Add(item);
            height += rowHeight;
        }
        var shown = height * MathF.Min(1, (float)MaxRows / Options.Count);
        var margin = content == panel ? 0 : -content.Rect.Size.Y;
        _list = new SceneObject("Dropdown list")
        {
            Rect = RectLayout.Fill(),
            Components = { new Image { Tint = Color.Clear }, new Button { HoverScale = 1, PressDepth = 0 } },
            Children = { panel },
        };
        _list.Get<Button>()!.Clicked += Close;
        if (shown < height && content != panel)
        {
            // The rows get a parent of their own, which scrolls within the edges of the content.
            var rows = new SceneObject("Rows") { Rect = RectLayout.Row(1, height) };
            foreach (var row in content.Children.ToArray()) rows.Children.Add(row);
            content.Children.Add(rows);
            content.Components.Add(new Image { Tint = Color.Clear });
            content.Components.Add(new Mask());
            content.Components.Add(new ScrollView { Content = rows });
        }
        root.Children.Add(_list);
        var bounds = Owner.Transform.Bounds;
        var below = _list.Transform.FromScreen(Owner.Transform.ToScreen(new Vector2(bounds.Center.X, bounds.Min.Y)));
        var above = _list.Transform.FromScreen(Owner.Transform.ToScreen(new Vector2(bounds.Center.X, bounds.Max.Y)));
        var fits = below.Y - shown - margin > _list.Transform.Bounds.Min.Y;
        var middle = fits ? below.Y - (shown + margin) / 2 : above.Y + (shown + margin) / 2;
        panel.Rect = RectLayout.Center(bounds.Width, shown + margin, below.X, middle);
    }

    public void Close()
    {
        if (_list.Alive()) _list.Destroy();
        _list = null;
    }

    protected internal override void Use()
    {
        if (IsInteractable) Open();
    }

    void IClicked.OnClicked(Pointer pointer) => Use();

    protected override void OnDisabled()
    {
        Close();
        base.OnDisabled();
    }

    protected override int Coerce(int value) => Math.Clamp(value, 0, Math.Max(0, Options.Count - 1));

    protected override void Refresh()
    {
        if (FindPart("Label")?.Get<Label>() is { } label) label.Text = Value < Options.Count ? Options[Value] : "";
    }

    private void Choose(int index)
    {
        Close();
        Value = index;
    }
}
