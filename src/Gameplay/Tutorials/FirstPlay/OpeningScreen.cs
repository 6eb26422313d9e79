namespace Fernhallow;

/// <summary>Screen of the opening: the wood in front of and behind the player's figure, the opening text and the title.</summary>
public sealed class OpeningScreen : Component
{
    private const int WordsOrder = 320;

    private readonly Light _wood = new();

    private SortingGroup? _playerFigure;
    private SpriteRenderer? _shadow;
    private string _usualLayer = "";

    public required Group InitialTextCanvasGroup { get; init; }
    public required Group initialText { get; init; }
    public required Group _TutorialFade { get; init; }

    /// <summary>Mist behind all other layers of the wood.</summary>
    public required Group FakeBackground { get; init; }

    /// <summary>Trees in front of the mist.</summary>
    public required Group spriteBG { get; init; }

    /// <summary>Bushes in front of the player's figure.</summary>
    public required Group spriteFG { get; init; }

    /// <summary>Dark layer over the whole screen.</summary>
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
                // This canvas takes all taps, so that a tap to continue the text doesn't count as a missed tap.
                Ui.Canvas("Words", WordsOrder, Ui.Container("Whole", RectLayout.Fill()).With(new Image { Tint = Color.Clear }), page,
                    title),
            },
        }.Hidden();
    }

    /// <summary>
    /// Moves the player's figure between the layers of the wood. The figure also gets the light of the wood, which is not darkened at
    /// night.
    /// </summary>
    internal void BringForward(Figure figure)
    {
        _playerFigure = figure.Owner.Part<SortingGroup>();
        (_usualLayer, _playerFigure.SortingLayer) = (_playerFigure.SortingLayer, SceneryLayers.UI);
        _shadow = figure.Owner.GetBelow<SpriteRenderer>(includeInactive: true).First(static s => s.SortingLayer == SceneryLayers.Shadows);
        (_shadow.SortingLayer, _shadow.Order) = (SceneryLayers.UI, -1); // otherwise the image of the wood would cover the shadow
        FadeLight(Lights.Lamps, _wood);
    }

    /// <summary>Fades out the wood, so that the village becomes visible.</summary>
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
        if (_playerFigure.Alive()) _playerFigure.SortingLayer = _usualLayer;
        if (_shadow.Alive()) (_shadow.SortingLayer, _shadow.Order) = (SceneryLayers.Shadows, 0);
        Tweens.Kill(_wood);
        FadeLight(_wood, Lights.Lamps);
        foreach (var layer in (Group[])[InitialTextCanvasGroup, initialText, _TutorialFade, FakeBackground, spriteBG, spriteFG, spriteTint])
            Tweens.Kill(layer);
        Owner.Destroy();
    }

    private void FadeLight(Light from, Light to)
    {
        if (!_playerFigure.Alive()) return;
        foreach (var sprite in _playerFigure.Owner.GetBelow<SpriteRenderer>(includeInactive: true)
            .Where(s => s.Light == from)) sprite.Light =
            to;
    }

    private static SceneObject InWorld(string name, string layer, int order, params SceneObject[] children) => new(name)
    {
        Components = { new Canvas { Mode = CanvasMode.Camera, SortingLayer = layer, Order = order } },
        Children = { children },
    };

    /// <summary>Creates a layer that is slightly larger than the screen, so that its edges are never visible.</summary>
    private static SceneObject Layer(string picture) => new SceneObject(picture)
    {
        Rect = RectLayout.Fill(-20, -12, -20, -12),
        Components = { new Image { Sprite = Sprites.Get(picture), FillsAndCrops = true, TakesTouches = false }, new Group() },
    };

    private static SceneObject Dark(float opacity) => Ui.Container("Dark", RectLayout.Fill(-20, -12, -20, -12))
        .With(new Image { Tint = Color.Hex("#16302F").Fade(opacity), TakesTouches = false }, new Group());
}
