namespace Fernhallow;

public static partial class Ui
{
    private static readonly Color _greenInk = Color.Hex("#3E5F2C");
    private static readonly Color _goldInk = Color.Hex("#7A4A1C");
    private static readonly Color _redInk = Color.Hex("#7A2F2C");

    /// <summary>Builds a button with a text.</summary>
    public static SceneObject TextButton(UiText words, Action? clicked, RectLayout? rect = null, ButtonStyle style = ButtonStyle.Primary)
    {
        var button = ButtonPlate(clicked, rect ?? RectLayout.Center(260, 88), style);
        button.Children.Add(PlateLabel(words, RectLayout.Fill(left: 20, top: 8, right: 20, bottom: 26), 28, style));
        return button;
    }

    /// <summary>Builds a button with a price. The price's object is called "Price", and the icon's object "Currency".</summary>
    public static SceneObject PriceButton(
        string currency, UiText price, Action? clicked, RectLayout? rect = null, ButtonStyle style = ButtonStyle.Primary)
    {
        var button = ButtonPlate(clicked, rect ?? RectLayout.Center(170, 82), style);
        var words = PlateLabel(price, PriceRect(), 27, style);
        words.Name = "Price";
        var icon = Image(currency, RectLayout.At(0, 1, 45, 45, 14, -13));
        icon.Name = "Currency";
        button.Children.Add([icon, words]);
        return button;
    }

    /// <param name="hasIcon">False to centre the text.</param>
    public static RectLayout PriceRect(bool hasIcon = true) => RectLayout.Fill(left: hasIcon ? 52 : 20, top: 9, right: 20, bottom: 21);

    /// <summary>Builds a round wooden button with an icon, and a caption below it.</summary>
    /// <param name="rect">Position of the button. Its size is always that of its drawing.</param>
    /// <param name="scale">Scale of the button. Buttons at the edge of the screen are smaller.</param>
    /// <param name="onPaper">True for a dark caption, as all texts in windows are dark.</param>
    public static SceneObject RoundButton(
        string icon, UiText caption, Action? clicked, RectLayout rect, float scale = 1, bool onPaper = false)
    {
        var button = new SceneObject("Round button")
        {
            Rect = rect with { Size = new Vector2(128, 136) },
            Components = { new Image { Sprite = Sprites.Get("ui-round-button"), IsRound = true }, CreateButton(clicked) },
            Children = { Image(icon, RectLayout.At(0.5f, 1, 66, 66, 0, -28)) },
        };
        button.Transform.Scale = new Vector2(scale);
        if (caption.Text.Length == 0) return button;
        var below = RectLayout.At(0.5f, 0, 190, 36, 0, onPaper ? -24 : -20);
        var words = onPaper ? Text(caption, below, 25, FontWeight.ExtraBold) : Heading(caption, below, 24);
        words.Name = "Caption";
        words.Get<Label>()!.TakesTouches = true; // a tap on the caption presses the button, too
        button.Children.Add(words);
        return button;
    }

    /// <summary>Builds a button that consists of a round sprite.</summary>
    public static SceneObject IconButton(string picture, Action? clicked, RectLayout rect) => new("Icon button")
    {
        Rect = rect,
        Components =
        {
            new Image { Sprite = Sprites.Get(picture), Sliced = false, KeepAspect = true, IsRound = true },
            CreateButton(clicked),
        },
    };

    /// <summary>Builds the red cross on the upper right corner of a panel.</summary>
    public static SceneObject CloseButton(Action? clicked)
    {
        var corner = new RectLayout(Vector2.One, Vector2.One, RectLayout.Middle, new Vector2(-14, -22), new Vector2(80, 87));
        var close = IconButton("icon-close", clicked, corner);
        close.Name = "Close";
        return close;
    }

    private static SceneObject ButtonPlate(Action? clicked, RectLayout rect, ButtonStyle style)
    {
        var button = CreateButton(clicked);
        button.DisabledTint = Color.White; // no tint, because the button has a grey sprite for the disabled state
        var name = "ui-button-" + style.ToString().ToLowerInvariant();
        button.PressedSprite = Sprites.Get(name + "-pressed");
        button.DisabledSprite = Sprites.Get("ui-button-disabled");
        return new SceneObject("Button")
        {
            Rect = rect,
            Components = { new Image { Sprite = Sprites.Get(name) }, button },
        };
    }

    private static SceneObject PlateLabel(UiText words, RectLayout rect, float size, ButtonStyle style)
    {
        var ink = style switch { ButtonStyle.Primary => _greenInk, ButtonStyle.Secondary => _goldInk, _ => _redInk };
        var created = Heading(words, rect, size);
        created.Name = "Words";
        created.Get<Label>()!.Style = OutlinedStyle with { Outline = ink };
        created.Components.Add(new GreyWhenDisabled());
        return created;
    }

    private static Button CreateButton(Action? clicked)
    {
        var button = new Button { DisabledTint = DisabledTint };
        if (clicked != null) button.Clicked += clicked;
        return button;
    }

    /// <summary>
    /// Shows the text of a button in flat grey letters while the button is disabled, or while its sprite is the grey one of disabled
    /// buttons.
    /// </summary>
    private sealed class GreyWhenDisabled : Component
    {
        private Label _label = null!; // set in OnStarted, like the next fields
        private readonly Sprite _greySprite = Sprites.Get("ui-button-disabled");
        private Control? _button;
        private Image? _plate;
        private TextStyle _style = OutlinedStyle;

        protected override void OnStarted()
        {
            _label = Require<Label>();
            _button = Owner.GetAbove<Control>();
            _plate = _button?.Owner.Get<Image>();
            _style = _label.Style;
            OnLateFrame();
        }

        protected override void OnLateFrame() =>
            _label.Style = _button is { State: ControlState.Disabled } || _plate?.Sprite == _greySprite ? DisabledStyle : _style;
    }
}
