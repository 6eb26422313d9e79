/*
 * Composes the scene objects of the quiz window and hands the parts that change to a
 * ConstellationsQuizUI. Questions and result are built together as two containers that fill the
 * same area, and the window later activates one or the other. Texts of the question and answers
 * start empty, because ShowQuestion fills them in. The buttons are connected last, since their
 * handlers are methods of the finished window.
 */
namespace Fernhallow;

/// <summary>Builds the window of the quiz about star signs, with a night sky above the sleeping village.</summary>
internal static class ConstellationsQuizWindow
{
    /// <summary>
    /// Number of stars that show the progress. The last star is hidden in most quizzes. It belongs to the question that decides between
    /// signs with equal points.
    /// </summary>
    private const int StarCount = 7;

    /// <summary>
    /// Used for both the tree and its lamps, so that the lamps keep matching the size of the tree
    /// when this value changes.
    /// </summary>
    private const int TreeHeight = 340;

    private static readonly Color _moonlight = Color.Hex("#7D86C9");

    private static readonly (string Drawing, float X, float Y, float Height)[] _village =
    [
        ("building-mill", -710, 88, 280), ("building-lumberjack", -420, 40, 270),
        ("building-tea", 420, 46, 244), ("building-mushroom", 716, 62, 270),
    ];

    internal static SceneObject Compose()
    {
        var question = Ui.Heading("", RectLayout.Center(1300, 130, 0, 170), 46).Named("Question");
        question.Label().Wrap = true;
        var (a, b) = (Answer("A", -330), Answer("B", 330));
        // ToArray creates the stars once. Without it, the row and ProgressStars would each
        // enumerate the query and get different objects, so the visible stars would never light
        // up.
        var stars = Enumerable.Range(0, StarCount).Select(static _ => Ui.Image("ui-star-off", RectLayout.Center(44, 44))).ToArray();
        var about = Ui.Heading("", RectLayout.Center(1300, 44, 0, 346), 30);
        var questions = Ui.Container("Questions", RectLayout.Fill(), about,
            Ui.Row(RectLayout.Center(600, 50, 0, 290), 26, stars), question, a, b);
        // Each group is shared: the container carries it as a component, and the window fades it
        // and switches its input. Both must get the same instance, or the fades would have no
        // visible effect.
        var (asked, found) = (new Group(), new Group());
        var card = ConstellationCard.ComposeResult();
        // Added to the card and not beside it, so that the caption also appears in the shared
        // image.
        card.Children.Add(Ui.Text(Ui.Key("Quiz_Also"), RectLayout.At(0, 0, 500, 36, 556, 124), 25, align: TextAlign.Left));
        var picture = Ui.Panel(RectLayout.Center(1440, 640, 0, 20), card).Named("Card");
        // Stays outside the shared image: the picture is 640 high around 20 and so reaches from
        // -300 to 340, while this button covers -428 to -332.
        var share = Ui.TextButton(Ui.Key("Quiz_Share"), null, RectLayout.Center(380, 96, 0, -380));
        var result = Ui.Container("Result", RectLayout.Fill(), picture, share);
        var ribbon = Ui.Container("Title", RectLayout.At(0.5f, 1, 760, 140, 0, -70), Ui.Ribbon(Ui.Key("Quiz_Title")));
        var window = new ConstellationsQuizUI
        {
            HoldsUnsavedWork = true,
            questionsContainer = questions.With(asked),
            questionsCanvasGroup = asked,
            ProgressStars = [.. stars.Select(static s => s.Get<Image>()!)],
            About = about.Label(),
            currentQuestionText = question.Label(),
            currentAnswerAText = a.Label(),
            currentAnswerBText = b.Label(),
            resultContainer = result.With(found),
            resultCanvasGroup = found,
            resultConstellationObject = card.Get<ConstellationObjectUI>()!,
            _PictureArea = picture,
            resultFadeDuration = 0.6f,
            questionFadeDuration = 0.35f,
            hideQuestionFadeDuration = 0.25f,
        };
        a.Button().Clicked += window.OnClickAnswerA;
        b.Button().Clicked += window.OnClickAnswerB;
        share.Button().Clicked += window.OnClickShareButton;
        var close = Ui.CloseButton(window.OnClickBackButton);
        // Replaces the button's own position, because this window fills the screen and its close
        // button belongs in the upper right corner.
        close.Rect = RectLayout.At(1, 1, 80, 87, -60, -40);
        return Ui.WindowCanvas(window, WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID, new SceneObject("Window")
        {
            Rect = RectLayout.Fill(),
            Components = { new Group() },
            Children = { Sky(), Ui.Container("Panel", RectLayout.Fill(), questions, result, ribbon, close) },
        });
    }

    /// <summary>
    /// Builds one answer button, centred at the horizontal offset x. With a width of 620, the
    /// offsets -330 and 330 give the ranges -640 to -20 and 20 to 640, which leaves a gap of 40
    /// between the answers.
    /// </summary>
    private static SceneObject Answer(string name, float x)
    {
        var words = Ui.Text("", RectLayout.Fill(44, 14, 44, 30), 34);
        words.Label().Wrap = true;
        return new SceneObject(name)
        {
            Rect = RectLayout.Center(620, 190, x, -60),
            Components =
            {
                new Image { Sprite = Sprites.Get("ui-answer") },
                new Button { PressedSprite = Sprites.Get("ui-answer-pressed") },
            },
            Children = { words },
        };
    }

    /// <summary>
    /// Builds the background. The sky is cropped to fill the window, while the village keeps a
    /// fixed width of 1920 at the middle of the lower edge, so the distances between the houses
    /// don't depend on the window's width.
    /// </summary>
    private static SceneObject Sky() => new("Shade")
    {
        Rect = RectLayout.Fill() with { Pivot = new Vector2(0.5f, 0) }, // keeps the lower edge visible, where the houses stand
        Components = { new Image { Sprite = Sprites.Get("stars-sky"), FillsAndCrops = true } },
        Children =
        {
            // placed at the upper edge of the window, because wide windows cut off the top of the sky
            Ui.Image("stars-moon", RectLayout.At(1, 1, 208, 208, -256, -86)),
            Ui.Container("Village", RectLayout.At(0.5f, 0, 1920, 400), [Ui.Image("stars-sky-path", RectLayout.Fill()),
                .. _village.Select(static h => EveningVillage.House(h, _moonlight)),
                TreePortrait.Compose(RectLayout.At(0.5f, 0, 0, TreeHeight, 0, 26), "great-tree-sleep/face-asleep", _moonlight)
                    .Holding(EveningVillage.Lamps("great-tree", TreeHeight))]),
        },
    };
}
