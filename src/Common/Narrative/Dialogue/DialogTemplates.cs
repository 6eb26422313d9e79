/*
 * Registers builder functions under resource paths and composes the object trees that they return.
 * The two dialogue windows differ in their panels, but both go through one shared method that adds
 * the touch area, the animator and the writer. The menu starts without answers and instead holds
 * two functions, which MenuDialog calls to create a new object for each answer. Components get
 * their labels, groups and layouts here at construction, so they rely on these trees keeping their
 * shape. MenuDialogButton comes back here for the tags and the text position of prices in several
 * currencies.
 */
namespace Fernhallow;

/// <summary>
/// Builds the windows of dialogues: one for characters with a portrait, one for the narrator, and the menu with the answers.
/// </summary>
internal static class DialogTemplates
{
    internal const string NarratorDialog = "NarratorSay";

    private const int SayOrder = 400;
    private const int MenuOrder = 420;

    // Neighbours stand on the left, with their text on the right. The player stands on the right, with the text on the left.
    private static readonly RectLayout _wordsRight = RectLayout.Fill(430, 44, 76, 30);
    /// <summary>
    /// Swaps the side insets of the other layout, so that the wide space of 430 is again on the
    /// side of the figure.
    /// </summary>
    private static readonly RectLayout _wordsLeft = RectLayout.Fill(76, 44, 430, 30);
    private static readonly RectLayout _nextRight = RectLayout.At(1, 0, 44, 44, -34, 26);
    /// <summary>
    /// The leaf moves by 354, from -34 to -388. The right inset of the text grows by the same
    /// amount, from 76 to 430, so the leaf keeps its distance from the text.
    /// </summary>
    private static readonly RectLayout _nextLeft = RectLayout.At(1, 0, 44, 44, -388, 26);
    private static readonly RectLayout _ribbonRight = RectLayout.At(0, 1, 320, 104, 410, 66);
    private static readonly RectLayout _ribbonLeft = RectLayout.At(1, 1, 320, 104, -410, 66);

    /// <summary>
    /// ZeltMenuDialog chooses between these two each time it configures an answer. The offset of
    /// 330 moves the answers away from the figure on the left.
    /// </summary>
    private static readonly RectLayout _answersToSpeaker = RectLayout.At(0.5f, 0, 752, 640, 330, 320);
    private static readonly RectLayout _answersToNarrator = RectLayout.At(0.5f, 0, 752, 640, 0, 246);

    /// <summary>
    /// Speaker and Menu are each registered under two paths, so that either path leads to the same
    /// look.
    /// </summary>
    internal static void Register()
    {
        Resources.Register(new Template("SayDialogs/" + Speakers.DefaultDialog, Speaker));
        Resources.Register(new Template("SayDialogs/" + NarratorDialog, Narrator));
        Resources.Register(new Template("Prefabs/SayDialog", Speaker));
        Resources.Register(new Template("TarnelMenuDialog/MenuDialog", Menu));
        Resources.Register(new Template("Prefabs/MenuDialog", Menu));
    }

    /// <summary>
    /// Starts with the layouts for a speaker on the left. DialogSides holds both sets and swaps
    /// them when the speaker is on the right.
    /// </summary>
    private static SceneObject Speaker()
    {
        var words = Words(_wordsRight, TextAlign.Left);
        var (ribbon, name) = Ribbon(_ribbonRight);
        var neighbour = Portrait(RectLayout.At(0, 0, 562, 562, -43, -6), looksLeft: false, isWhole: true);
        var player = Portrait(RectLayout.At(1, 0, 562, 562, 43, -6), looksLeft: true, isWhole: true);
        var next = Next(_nextRight);
        var panel = Ui.Panel(RectLayout.At(0.5f, 0, 1414, 224, 0, 34), neighbour, player, words, ribbon, next);
        return Dialog(panel, words.Label(), new SnuvelSayDialog
        {
            StoryText = words.Label(),
            NameText = name.Label(),
            CanvasGroup = new Group(),
            characterNameBackground = ribbon.Get<Image>(),
            Ribbon = ribbon,
            Speaker = neighbour.Get<DialogFigure>(),
            mainCharacterDisplay = player,
            Sides = new DialogSides(words, _wordsRight, _wordsLeft, ribbon, _ribbonRight, _ribbonLeft, next, _nextRight, _nextLeft),
        });
    }

    /// <summary>
    /// Leaves NameText null. SetCharacterName then does nothing, and ZeltMenuDialog recognises the
    /// narrator by it and puts the answers in the middle.
    /// </summary>
    private static SceneObject Narrator()
    {
        var words = Words(RectLayout.Fill(130, 26, 130, 30), TextAlign.Center);
        var panel = Ui.Panel(RectLayout.At(0.5f, 0, 1230, 174, 0, 34),
            words,
            Leaf(0, 72, 0),
            Leaf(1, -72, 90),
            Next(RectLayout.At(0.5f, 0, 44, 44, 0, -12)));
        return Dialog(panel, words.Label(), new SnuvelSayDialog { StoryText = words.Label(), CanvasGroup = new Group() });
    }

    private static SceneObject Leaf(float side, float x, float degrees)
    {
        // Serves as both anchors, which ties the leaf to one point at the panel's left (0) or
        // right (1) edge and keeps its size fixed.
        var anchor = new Vector2(side, 0.5f);
        var rect = new RectLayout(anchor, anchor, RectLayout.Middle, new Vector2(x, 4), new Vector2(58, 58));
        return Ui.Image("fx-leaf", rect).Turned(degrees);
    }

    /// <summary>
    /// The dialog must already have its CanvasGroup, because the group is attached to the root
    /// here. The words must be the label that the dialog has as StoryText, so that the writer fills
    /// the text that others read.
    /// </summary>
    private static SceneObject Dialog(SceneObject panel, Label words, SnuvelSayDialog dialog)
    {
        // The negative insets extend the area by 400 beyond each side. The image is invisible and
        // only gives taps a surface.
        var touch = new SceneObject("Touch")
        {
            Rect = RectLayout.Fill(-400, -400, -400, -400),
            Components =
            {
                new Image { Tint = Color.Clear }, new DialogInput { HoverScale = 1, IsQuiet = true },
                new DebounceGroup { SharedKey = typeof(DialogInput) },
            },
        };
        var animator = new Animator { Machine = Resources.Load<AnimationMachine>("Animations/SayDialog") };
        panel.Components.Add(new Group()); // lets the text and the speaker fade together
        // the touch area lies above the panel, so that a tap on the text counts, too
        var root = Ui.Container("Whole", RectLayout.Fill(), panel.Named("Panel"), touch);
        // The writer must be on the same object as the dialog, which requires it there, and above
        // the touch area and the leaf, which search upwards for it.
        var writer = new Writer { Text = words, Audio = new WriterAudio { VoiceProfile = VoiceProfile.Default } };
        return Ui.Canvas("SayDialog", SayOrder, root.With(animator, dialog.CanvasGroup)).With(writer, dialog);
    }

    private static SceneObject Words(RectLayout rect, TextAlign align) => Ui.Text("", rect, 32, FontWeight.SemiBold, align).Named("Words");

    /// <param name="isWhole">True to show the figure with its feet. A dialogue leaves them out, because its panel covers them.</param>
    internal static SceneObject Portrait(RectLayout rect, bool looksLeft, bool isWhole = false)
    {
        var image = new RenderTextureImage { TakesTouches = false };
        var screen = new SceneObject("Screen") { Rect = RectLayout.Fill(), Components = { image } };
        // The size is half of the visible height, and the camera of DialogFigure stands at 0.4.
        // With 0.46 it sees from -0.06 to 0.86, which includes the feet at 0. With 0.36 it sees
        // from 0.04 to 0.76 and cuts them off.
        var figure = new DialogFigure { Screen = image, LooksLeft = looksLeft, OrthographicSize = isWhole ? 0.46f : 0.36f };
        return Ui.Container("Portrait", rect, screen).With(figure);
    }

    /// <summary>The leaf that bounces while the dialogue waits for a tap.</summary>
    private static SceneObject Next(RectLayout rect) => Ui.Image("icon-next-leaf", rect).Named("Next").With(new ContinueIndicator());

    /// <summary>
    /// Returns the title as well, because callers need its label to write the name or the
    /// question's title.
    /// </summary>
    private static (SceneObject Ribbon, SceneObject Title) Ribbon(RectLayout rect)
    {
        var title = Ui.Heading("", ResizeToTitle.Place, 28).Named("Title");
        var ribbon = new SceneObject("Ribbon")
        {
            Rect = rect,
            Components =
            {
                new Image { Sprite = Sprites.Get("ui-title"), TakesTouches = false }, new ResizeToTitle { Title = title.Label() },
            },
            Children = { title },
        };
        return (ribbon, title);
    }

    private static SceneObject Menu()
    {
        // The ribbon is the first child of the answers' column, and AddOption appends the answers
        // after it. It stays hidden until SetTitle gets a text that isn't empty.
        var (ribbon, title) = Ribbon(RectLayout.Center(320, 104));
        var options = Ui.Container("Answers", _answersToSpeaker, ribbon.Hidden())
            .With(new ColumnLayout { Spacing = 18, Align = new Vector2(0.5f, 0) });
        // The order of the templates matters: index 0 is the plain answer and also the fallback
        // for an invalid index, and index 1 is the one with a price. A store menu counts from 1,
        // so its number 2 means the priced answer.
        var menu = new ZeltMenuDialog
        {
            Options = options, Title = title.Label(), TitleRibbon = ribbon, OptionTemplates = [Answer, PricedAnswer],
            PlaceForSpeaker = _answersToSpeaker, PlaceForNarrator = _answersToNarrator,
        };
        // The menu begins hidden, and AddOption activates it.
        return Ui.Canvas("MenuDialog", MenuOrder, options).With(menu, new BackKeyHandler()).Hidden();
    }

    /// <summary>
    /// Without a price tag, ShowPrice returns early and the text keeps its full width.
    /// </summary>
    private static SceneObject Answer() => Option("ui-answer", Ui.Text("", RectLayout.Fill(36, 6, 36, 20), 29), null);

    /// <summary>
    /// Has space for one tag. For two currencies, ShowPrice adds a tag at offset -190 and widens
    /// the text's right inset from 190 to 350.
    /// </summary>
    private static SceneObject PricedAnswer() =>
        Option("ui-button-secondary", Ui.Heading("", RectBesidePrices(1), 29), Price(place: 0));

    /// <summary>Position of an answer's text, with space for this number of price tags beside it.</summary>
    internal static RectLayout RectBesidePrices(int count) => RectLayout.Fill(36, 6, 30 + 160 * count, 20);

    /// <param name="place">Position of the price tag, counted from the right and beginning with 0.</param>
    internal static SceneObject Price(int place) => new("Price")
    {
        Rect = RectLayout.At(1, 0.5f, 140, 50, -30 - 160 * place, 8),
        Components = { new Image { Sprite = Sprites.Get("ui-counter"), TakesTouches = false } },
        Children =
        {
            Ui.Text("", RectLayout.Fill(48, 2, 14, 6), 25, FontWeight.ExtraBold),
            Ui.Image("icon-coin", RectLayout.At(0, 0.5f, 56, 56, -10, 2)),
        },
    };

    /// <summary>
    /// Button and MenuDialogButton must be on the same object, because the latter looks for the
    /// button on its owner. Each plate needs a second sprite whose name ends in "-pressed".
    /// </summary>
    private static SceneObject Option(string plate, SceneObject words, SceneObject? price)
    {
        // Shared with MenuDialogButton, which fades the whole answer through it.
        var group = new Group();
        var button = new Button { PressedSprite = Sprites.Get(plate + "-pressed"), IsQuiet = true };
        var option = new SceneObject("Answer")
        {
            Rect = RectLayout.Center(752, 88),
            Components = { new Image { Sprite = Sprites.Get(plate) }, button, group },
            Children = { words },
        };
        if (price != null) option.Children.Add(price);
        // The type depends only on whether a tag exists, and the event for a chosen answer reports
        // it.
        return option.With(new MenuDialogButton
        {
            Title = words.Label(),
            Group = group,
            menuType = price == null ? "Normal" : "Premium",
            PriceTag = price,
        });
    }
}
