/*
 * Builds the input controls of the UI as trees of scene objects: a component holds the value and
 * behaviour, and child objects hold the drawings and texts. Where a control takes a starting value
 * and a callback, the value is set before the callback is attached, so building the control
 * doesn't report a change. Children carry fixed names such as "Mark", "Fill" or "Label", which
 * should be kept when the trees are changed. Sliders and progress bars share one track, while
 * tabs, arrows and the other parts come from small private helpers.
 */
namespace Fernhallow;

public static partial class Ui
{
    /// <summary>
    /// Builds a row of tabs for the upper edge of an inset. The bottom of <paramref name="rect"/> should be 4 pixels below that edge.
    /// </summary>
    /// <param name="chosen">Called with the index of a tab when the player chooses it.</param>
    public static SceneObject Tabs(
        IReadOnlyList<UiText> names, RectLayout rect, Action<int> chosen, int first = 0, float width = 188, float size = 28)
    {
        // All tabs of the row share this set, which ties their toggles together as one group.
        var set = new ToggleSet();
        var row = new SceneObject("Tabs") { Rect = rect };
        for (var i = 0; i < names.Count; i++)
        {
            // The lambda below needs its own copy, because a for loop has one variable for all
            // rounds. With i itself, each tab would report names.Count after the loop.
            var index = i;
            // If first is outside the list, for example -1, no tab starts switched on.
            var tab = new Toggle { Set = set, Value = i == first, HoverScale = 1, PressDepth = 0, DisabledTint = DisabledTint };
            tab.Changed += on =>
            {
                // The tab that is switched off is ignored, so a change from tab 0 to tab 2 calls
                // chosen with 2 alone.
                if (on) chosen(index);
            };
            var open = Tab("Mark", "ui-tab-active", names[i], size, FontWeight.ExtraBold, Ink);
            // The closed tab has letters of at most 25: the default size of 28 becomes 25, but a
            // size of 22 stays 22 in both drawings.
            var closed = Tab("Unmark", "ui-tab", names[i], MathF.Min(size, 25), FontWeight.Bold, InkOnWood);
            // the closed tab ends at the edge of the inset, and the open one covers this edge
            closed.Rect = RectLayout.Fill(top: 8, bottom: 3);
            open.Rect = RectLayout.Fill(bottom: -2);
            // Tabs stand 8 pixels apart, so with a width of 188 they start at 0, 196 and 392. The
            // clear image receives the touches for the whole tab, because both drawings have
            // TakesTouches switched off.
            row.Children.Add(new SceneObject("Tab")
            {
                Rect = RectLayout.At(0, 0, width, 80, i * (width + 8)),
                Components = { new Image { Tint = Color.Clear }, tab },
                Children = { closed, open },
            });
        }
        return row;
    }

    /// <summary>Builds a checkbox with a text beside it.</summary>
    public static SceneObject Toggle(UiText words, bool value, Action<bool> changed, RectLayout rect)
    {
        var toggle = new Toggle { Value = value, HoverScale = 1.02f, PressDepth = 4, DisabledTint = DisabledTint };
        toggle.Changed += changed;
        var mark = Image("icon-check", RectLayout.Center(52, 52, 3, 3));
        // The open drawing of a tab has this name as well. Nothing here shows or hides the mark,
        // so check the Toggle component before renaming it.
        mark.Name = "Mark";
        return new SceneObject("Toggle")
        {
            Rect = rect,
            Components = { new Image { Tint = Color.Clear }, toggle },
            Children =
            {
                new SceneObject("Box")
                {
                    Rect = RectLayout.At(0, 0.5f, 60, 60),
                    Components = { new Image { Sprite = Sprites.Get("ui-panel-inset"), TakesTouches = false } },
                    Children = { mark },
                },
                Text(words, RectLayout.Fill(left: 74), 26, align: TextAlign.Left),
            },
        };
    }

    /// <summary>Builds a slider for a value between two limits.</summary>
    public static SceneObject Slider(float value, float min, float max, Action<float> changed, RectLayout rect, bool wholeNumbers = false)
    {
        // Initializers run in the written order, so the limits and WholeNumbers are already in
        // place when Value is assigned. Keep Value below them.
        var slider = new Slider
        {
            Min = min,
            Max = max,
            WholeNumbers = wholeNumbers,
            Value = value,
            HoverScale = 1,
            PressDepth = 0,
            MinFill = 40,
            DisabledTint = DisabledTint,
        };
        slider.Changed += changed;
        return Track("Slider", slider, rect, new SceneObject("Handle")
        {
            Rect = RectLayout.Center(64, 66, 0, -1),
            Components = { new Image { Sprite = Sprites.Get("ui-knob") } },
        });
    }

    /// <summary>
    /// Builds a progress bar for values from 0 to 1. To change the value later, set it on the bar's <see cref="Slider"/> component.
    /// </summary>
    public static SceneObject Progress(float value, RectLayout rect)
    {
        var bar = Track("Progress", new Slider { Value = value, Interactable = false, HoverScale = 1, MinFill = 40 }, rect, null);
        // This is the image of the track itself. The fill has its touches switched off in Track,
        // so the bar as a whole lets taps through.
        bar.Get<Image>()!.TakesTouches = false; // taps are meant for the object behind the bar
        return bar;
    }

    /// <summary>Builds an input field with one line.</summary>
    public static SceneObject Field(
        UiText placeholder, Action<string> ended, RectLayout rect, TextInputKind kind = TextInputKind.Any, int limit = 0)
    {
        var field = new InputField { Kind = kind, CharacterLimit = limit, HoverScale = 1, PressDepth = 0 };
        field.EditEnded += ended;
        // Owner is read when the event occurs, not here, since the field is attached to its object
        // further below.
        field.Overflowed += () => field.Owner.ShakeHead(1.5f);
        var words = Text("", RectLayout.Fill(), 26, align: TextAlign.Left);
        words.Name = "Label";
        // The text keeps its size and stays on one line. Whatever is longer than the view is cut
        // off by the mask.
        words.Get<Label>()!.BestFit = words.Get<Label>()!.Wrap = false;
        var hint = Text(placeholder, RectLayout.Fill(), 26, FontWeight.SemiBold, TextAlign.Left);
        hint.Name = "Placeholder";
        hint.Get<Label>()!.Tint = Ink.Fade(0.78f);
        return new SceneObject("Field")
        {
            Rect = rect,
            Components = { new Image { Sprite = Sprites.Get("ui-panel-inset") }, field },
            Children = { Container("View", RectLayout.Fill(22, 6, 22, 6), hint, words).With(new Mask()) },
        };
    }

    /// <summary>Builds a list from which the player chooses one of several texts.</summary>
    public static SceneObject Dropdown(IReadOnlyList<string> options, int value, Action<int> changed, RectLayout rect)
    {
        // Both builders are static lambdas, so they can't capture anything from this call and work
        // from their arguments alone. The chosen item differs from the others by its tinted
        // background.
        var dropdown = new Dropdown
        {
            Options = options,
            Value = value,
            HoverScale = 1.02f,
            PressDepth = 4,
            MakeList = static () => Inset(default, Container("Content", RectLayout.Fill(6, 10, 6, 10))),
            MakeItem = static (text, chosen) => new SceneObject(text)
            {
                Rect = RectLayout.Row(1, 54),
                Components = { new Image { Tint = chosen ? Color.Hex("#DDA265").Fade(0.45f) : Color.Clear } },
                Children = { Text(text, RectLayout.Fill(left: 18, right: 12), 24, align: TextAlign.Left) },
            },
        };
        dropdown.Changed += changed;
        // The 58 pixels on the right keep the text off the arrow, which is 40 wide and ends 18
        // before the edge.
        var words = Text("", RectLayout.Fill(left: 24, right: 58), 26, align: TextAlign.Left);
        words.Name = "Label";
        return new SceneObject("Dropdown")
        {
            Rect = rect,
            Components = { new Image { Sprite = Sprites.Get("ui-panel-inset") }, dropdown },
            Children = { words, Image("icon-arrow", RectLayout.At(1, 0.5f, 40, 40, -18, 0)) },
        };
    }

    /// <summary>Builds a picker for a date, a time or both. Each number has an arrow up and an arrow down.</summary>
    public static SceneObject DatePicker(DateTime value, Action<DateTime> changed, RectLayout rect, bool date = true, bool time = false)
    {
        var picker = new DatePicker { Value = value, HoverScale = 1, PressDepth = 0 };
        picker.Changed += changed;
        var row = Container("Date", rect).With(picker, new RowLayout { Spacing = 10, Align = RectLayout.Middle });
        // The names become the names of the wheels, from left to right. If both date and time are
        // false, the row stays empty.
        string[] wheels = (date, time) switch
        {
            (true, true) => ["Day", "Month", "Year", "Hour", "Minute"],
            (true, false) => ["Day", "Month", "Year"],
            (false, true) => ["Hour", "Minute"],
            _ => [],
        };
        foreach (var name in wheels)
        {
            var up = Arrow("Up", 1);
            var down = Arrow("Down", 0);
            // The wheel is 150 high and leaves 40 at the top and bottom for the arrows, so the
            // number gets 70. "00" is just the text it starts with.
            var number = Inset(RectLayout.Fill(top: 40, bottom: 40), Text("00", RectLayout.Fill(), 30));
            // The year is wider for its four digits. With gaps of 10, a date takes 84 + 84 + 120 +
            // 20 = 308 pixels, and all five wheels take 496.
            row.Children.Add(Container(name, RectLayout.Center(name == "Year" ? 120 : 84, 150), number, up, down));
        }
        return row;
    }

    /// <summary>Builds a list that scrolls. Its children are placed below each other, or in a grid if a cell size is given.</summary>
    public static SceneObject List(
        RectLayout rect, Vector2 cell, Vector2 spacing, Margins padding, params IEnumerable<SceneObject> children)
    {
        // A cell size of zero chooses the column, which uses only the Y part of the spacing. The
        // grid uses both parts.
        Layout layout = cell == default
            ? new ColumnLayout { Spacing = spacing.Y, Padding = padding, Stretch = true }
            : new GridLayout { CellSize = cell, Spacing = spacing, Padding = padding };
        return new SceneObject("List")
        {
            Rect = rect,
            Components = { new Image { Tint = Color.Clear }, new Mask(), new ScrollView() },
            Children = { Container("Content", RectLayout.Row(1, 100), children).With(layout, new FitContent()) },
        };
    }

    /// <summary>
    /// Builds one of the two drawings of a tab. The text hangs from the upper edge, so it moves
    /// down together with the closed drawing, which starts 8 pixels lower.
    /// </summary>
    private static SceneObject Tab(string name, string picture, UiText words, float size, FontWeight weight, Color ink)
    {
        var text = Text(words, RectLayout.Row(1, 56, -14, 16, 16), size, weight);
        text.Get<Label>()!.Tint = ink;
        return new SceneObject(name)
        {
            Rect = RectLayout.Fill(),
            Components = { new Image { Sprite = Sprites.Get(picture), TakesTouches = false } },
            Children = { text },
        };
    }

    /// <summary>
    /// Builds the part that sliders and progress bars have in common. The slider sits on the
    /// returned object, where callers can get it later, and a null handle leaves a bar without a
    /// knob.
    /// </summary>
    private static SceneObject Track(string name, Slider slider, RectLayout rect, SceneObject? handle)
    {
        var track = new SceneObject(name)
        {
            Rect = rect,
            Components = { new Image { Sprite = Sprites.Get("ui-progress/track") }, slider },
            Children =
            {
                new SceneObject("Fill")
                {
                    Rect = RectLayout.Fill(),
                    Components = { new Image { Sprite = Sprites.Get("ui-progress/fill"), TakesTouches = false } },
                },
            },
        };
        // Added after the fill, so that the knob lies over it.
        if (handle != null) track.Children.Add(handle);
        return track;
    }

    /// <summary>
    /// Builds an arrow at the lower edge of a wheel for anchor 0, or at the upper edge, turned
    /// upside down, for anchor 1.
    /// </summary>
    private static SceneObject Arrow(string name, float anchor)
    {
        var arrow = IconButton("icon-arrow", null, RectLayout.At(0.5f, anchor, 56, 40)).Named(name);
        if (anchor == 0) return arrow;
        // The arrow has to turn around its middle, or it would swing out of its place at the edge.
        // Moving the pivot there would shift it up by half its height of 40, and the offset of -20
        // makes up for that, so it still covers the top 40 pixels.
        arrow.Rect = arrow.Rect with { Pivot = RectLayout.Middle, Offset = new Vector2(0, -20) };
        arrow.Transform.Angle = 180;
        return arrow;
    }
}
