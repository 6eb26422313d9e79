namespace Fernhallow;

/// <summary>The wood of the opening, before and behind the newcomer, the words that begin the story, and the title.</summary>
public sealed class OpeningScreen : Component
{
    private const int WordsOrder = 320;

    private readonly Light _wood = new();

    private SortingGroup? _newcomer;
    private SpriteRenderer? _shadow;
    private string _usualLayer = "";

    public required Group InitialTextCanvasGroup { get; init; }
    public required Group initialText { get; init; }
    public required Group _TutorialFade { get; init; }

    /// <summary>The mist far away, the trees, the bushes before everything, and the dark over it all.</summary>
    public required Group FakeBackground { get; init; }

    /// <inheritdoc cref="FakeBackground"/>
    public required Group spriteBG { get; init; }

    /// <inheritdoc cref="FakeBackground"/>
    public required Group spriteFG { get; init; }

    /// <inheritdoc cref="FakeBackground"/>
    public required Group spriteTint { get; init; }

    internal static SceneObject Compose()
    {
        var (mist, trees, front, veil) = (Layer("opening-mist"), Layer("opening-trees"), Layer("opening-front"), Dark(0.35f));
        var begins = FirstPlay.HasBegunAnew ? "Opening_Again" : "Opening_Text";
        var story = Ui.Container("Story", RectLayout.At(0.5f, 1, 1300, 380, 0, -70),
            Ui.Heading(Ui.Key(begins), RectLayout.Fill(), 46)).With(new Group { Opacity = 0 });
        var page = Dark(1).Holding(EveningVillage.Compose().With(new OpeningEvening()), story);
        var title = Ui.Container("Title", RectLayout.Fill(), Layer("opening-rays"),
            Ui.Image("logo-fernhallow", RectLayout.Center(1100, 520, 0, 90))).With(new Group { Opacity = 0 });
        var screen = new OpeningScreen
        {
            InitialTextCanvasGroup = page.Get<Group>()!, initialText = story.Get<Group>()!, _TutorialFade = title.Get<Group>()!,
            FakeBackground = mist.Get<Group>()!, spriteBG = trees.Get<Group>()!,
            spriteFG = front.Get<Group>()!, spriteTint = veil.Get<Group>()!,
        };
        return new SceneObject("Opening")
        {
            Components = { screen },
            Children =
            {
                InWorld("Behind", SceneryLayers.Overhead, 1000, mist, trees),
                InWorld("Before", SceneryLayers.OverUI, 0, front, veil),
                // Touches end here: who clicks to read on misses nothing.
                Ui.Canvas("Words", WordsOrder, Ui.Container("Whole", RectLayout.Fill()).With(new Image { Tint = Color.Clear }), page,
                    title),
            },
        }.Hidden();
    }

    /// <summary>The newcomer walks between the layers, which no night darkens.</summary>
    internal void BringForward(Figure figure)
    {
        _newcomer = figure.Owner.Part<SortingGroup>();
        (_usualLayer, _newcomer.SortingLayer) = (_newcomer.SortingLayer, SceneryLayers.UI);
        _shadow = figure.Owner.GetBelow<SpriteRenderer>(includeInactive: true).First(static s => s.SortingLayer == SceneryLayers.Shadows);
        (_shadow.SortingLayer, _shadow.Order) = (SceneryLayers.UI, -1); // or it would lie under the wood's picture
        FadeLight(Lights.Lamps, _wood);
    }

    /// <summary>The wood opens on the village.</summary>
    internal void OpenWood(float seconds)
    {
        spriteTint.FadeTo(0, seconds * 0.5f);
        spriteBG.FadeTo(0, seconds * 0.4f, seconds * 0.55f);
        FakeBackground.FadeTo(0, seconds * 0.4f, seconds * 0.45f);
        spriteFG.FadeTo(0, seconds * 0.4f, seconds * 0.6f);
        Tweens.To(_wood, () => _wood.Tint, tint => _wood.Tint = tint, Lights.Lamps.Tint, seconds * 0.4f, seconds * 0.55f);
    }

    internal void ShowTitle() => _TutorialFade.FadeTo(1, 1).With(Ease.InQuad);

    internal void HideTitle() => _TutorialFade.FadeTo(0, 1);

    internal void Leave()
    {
        if (_newcomer.Alive()) _newcomer.SortingLayer = _usualLayer;
        if (_shadow.Alive()) (_shadow.SortingLayer, _shadow.Order) = (SceneryLayers.Shadows, 0);
        Tweens.Kill(_wood);
        FadeLight(_wood, Lights.Lamps);
        foreach (var layer in (Group[])[InitialTextCanvasGroup, initialText, _TutorialFade, FakeBackground, spriteBG, spriteFG, spriteTint])
            Tweens.Kill(layer);
        Owner.Destroy();
    }

    private void FadeLight(Light from, Light to)
    {
        if (!_newcomer.Alive()) return;
        foreach (var sprite in _newcomer.Owner.GetBelow<SpriteRenderer>(includeInactive: true).Where(s => s.Light == from)) sprite.Light =
            to;
    }

    private static SceneObject InWorld(string name, string layer, int order, params SceneObject[] children) => new(name)
    {
        Components = { new Canvas { Mode = CanvasMode.Camera, SortingLayer = layer, Order = order } },
        Children = { children },
    };

    /// <summary>A little larger than the screen, so that no window's shape shows an edge.</summary>
    private static SceneObject Layer(string picture) => new SceneObject(picture)
    {
        Rect = RectLayout.Fill(-20, -12, -20, -12),
        Components = { new Image { Sprite = Sprites.Get(picture), FillsAndCrops = true, TakesTouches = false }, new Group() },
    };

    private static SceneObject Dark(float opacity) => Ui.Container("Dark", RectLayout.Fill(-20, -12, -20, -12))
        .With(new Image { Tint = Color.Hex("#16302F").Fade(opacity), TakesTouches = false }, new Group());
}
