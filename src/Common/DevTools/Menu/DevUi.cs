/*
 * Creates the controls of the tools' windows as scene objects with a shared palette, while the
 * caller decides where they go. Text is the basis for the labels of Button, Checkbox, BrightText
 * and Lines; Field restyles the general text field, and Filter extends it with a clear button. No
 * state is kept here: callers take the components they need, such as the button or the input
 * field, out of the returned object. Button, Field and Checkbox accept null as callback for
 * callers that attach their handler later.
 */
namespace Fernhallow;

/// <summary>
/// Creates the controls of the developers' tools. Their plain look with dark text on a light background can't be confused with the game.
/// </summary>
internal static class DevUi
{
    internal const float RowHeight = 46;

    internal static readonly Color Paper = Color.Hex("#F0F3F8");
    internal static readonly Color Ink = Color.Hex("#1E2430");
    internal static readonly Color DisabledTint = Color.Hex("#5D6678");
    internal static readonly Color Accent = Color.Hex("#1F5FC4");
    internal static readonly Color ChangedColor = Color.Hex("#B4531A");
    internal static readonly Color Plate = Color.Hex("#C5CCD8"); // background of buttons

    private static readonly Color _inset = Color.Hex("#DFE5EE"); // background of text fields, visible on white rows and on the panel

    /// <summary>
    /// The colour is nullable because a static readonly field can't be a default value of a
    /// parameter. Null means Ink.
    /// </summary>
    internal static SceneObject Text(
        string text, RectLayout rect, float size = 21, Color? color = null, FontWeight weight = FontWeight.SemiBold)
    {
        var made = Ui.Text(text, rect, size, weight, TextAlign.Left);
        var label = made.Label();
        (label.Tint, label.Wrap, label.MinSize) = (color ?? Ink, false, 15);
        return made;
    }

    /// <summary>
    /// The text also becomes the name of the scene object. Pass null for the click when the handler
    /// belongs to an object that is created later, as the pages do for their footer buttons.
    /// </summary>
    internal static SceneObject Button(string text, Action? clicked, RectLayout rect, bool isMain = false)
    {
        var textObject = Text(text, RectLayout.Fill(14, 2, 14, 2), 20, isMain ? Color.White : Ink, FontWeight.Bold);
        textObject.Label().Align = TextAlign.Center;
        var button = new Button { PressDepth = 2, HoverScale = 1.02f };
        if (clicked != null) button.Clicked += clicked;
        return new SceneObject(text)
        { Rect = rect, Components = { new Image { Tint = isMain ? Accent : Plate }, button }, Children = { textObject } };
    }

    /// <summary>Creates a text field. The callback gets the text after every typed character.</summary>
    internal static SceneObject Field(
        string hint, string value, Action<string>? changed, RectLayout rect, TextInputKind kind = TextInputKind.Any)
    {
        // The callback given here does nothing, because the caller's callback is attached to
        // Changed further down, after the first value is set.
        var field = Ui.Field(hint, static _ => { }, rect, kind);
        (field.Get<Image>()!.Sprite, field.Get<Image>()!.Tint) = (null, _inset);
        foreach (var textObject in field.Part("View").Children) textObject.Label().Size = 20;
        var input = field.Get<InputField>()!;
        // Set before the callback is attached, so that filling in the first value isn't reported
        // as a change.
        input.Value = value;
        if (changed != null) input.Changed += changed;
        return field;
    }

    /// <summary>Creates a search field with a button that clears it.</summary>
    internal static SceneObject Filter(string hint, RectLayout rect)
    {
        // No callback is passed, so users of the filter subscribe to Changed of its input field
        // themselves.
        var filter = Field(hint, "", null, rect);
        var input = filter.Get<InputField>()!;
        // Hidden at first because the field starts empty. The handler below shows the button only
        // while there is text to clear.
        var clear = Button("x", () => input.Value = "", RectLayout.At(1, 0.5f, 40, 34, -4, 0)).Named("filterClear").Hidden();
        input.Changed += text => clear.Active = text.Length > 0;
        filter.Children.Add(clear);
        return filter;
    }

    /// <summary>Creates text in a bright colour. A dark outline keeps it readable on the light background.</summary>
    internal static SceneObject BrightText(string text, RectLayout rect, Color color, float size = 18)
    {
        var made = Text(text, rect, size, color, FontWeight.Bold);
        // Black text gets no outline, because a dark edge would only make its letters thicker.
        made.Label().Style = new TextStyle { Outline = Ink, OutlineWidth = color == Color.Black ? 0 : 0.07f };
        return made;
    }

    internal static SceneObject Checkbox(string text, bool value, Action<bool>? changed, RectLayout rect)
    {
        // The value is set before the callback is attached, so that creating a ticked box doesn't
        // count as a click.
        var toggle = new Toggle { Value = value };
        if (changed != null) toggle.Changed += changed;
        var mark = Ui.Image("icon-check", RectLayout.Center(26, 26)).Named("Mark");
        return new SceneObject("Check")
        {
            Rect = rect,
            Components = { new Image { Tint = Color.Clear }, toggle },
            Children =
            {
                new SceneObject("Box")
                {
                    // The border is made of two images: a grey square of 28 with a white one
                    // inside that is 2 smaller on each side, so 24 wide. Neither takes touches, so
                    // that they don't block the toggle on the parent object.
                    Rect = RectLayout.At(0, 0.5f, 28, 28),
                    Components = { new Image { Tint = DisabledTint, TakesTouches = false } },
                    Children =
                    {
                        new SceneObject("Inside")
                            { Rect = RectLayout.Fill(2, 2, 2, 2), Components = { new Image { Tint = Color.White, TakesTouches = false } } },
                        mark,
                    },
                },
                Text(text, RectLayout.Fill(left: 38), 20),
            },
        };
    }

    /// <summary>Creates one button for each operation, with the operation's name. Every click is logged.</summary>
    internal static SceneObject OperationButtons(RectLayout rect, params IEnumerable<(string Name, Action Act)> operations) =>
        Ui.Container("Operations", rect, operations.Select(static o => Button(o.Name, () =>
            {
                // Logged before the operation runs, so that the log names the operation even if it
                // throws.
                Log.Info(o.Name);
                o.Act();
            }, RectLayout.Center(292, 42))))
            .With(new GridLayout { CellSize = new Vector2(292, 42), Spacing = new Vector2(10, 10) });

    /// <summary>
    /// Places each line by its index: with a height of 36 and a step of 38, a gap of 2 remains, and
    /// the third line (i = 2) is at -76.
    /// </summary>
    internal static SceneObject Lines(params IEnumerable<string> lines) =>
        Ui.Container("Lines", RectLayout.Fill(), lines.Select(static (line, i) => Text(line, RectLayout.Row(1, 36, -i * 38))));

    internal static SceneObject Row(float height, params IEnumerable<SceneObject> children) =>
        Ui.Container("Row", RectLayout.Row(1, height), children).With(new Image { Tint = Color.White });

    internal static SceneObject List(RectLayout rect) =>
        Ui.List(rect, default, new Vector2(0, 6), new Margins(0, 0, 0, 0));

    internal static void Clear(SceneObject list)
    {
        // Loops over a copy, because destroying a child can change the list of children during the
        // loop.
        foreach (var old in list.Children.ToArray()) old.Destroy();
    }
}
