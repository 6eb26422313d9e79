/*
 * Assembles two sibling trees on one canvas: the scenery with the opening box, and the prize with
 * title, item and buttons. The components that animate and colour the box sit on the scenery,
 * while SuitcaseBFDUI controls the prize and fades the scenery through its Group. They share no
 * direct references to each other. The window learns through the static event of SuitcaseCinematic
 * when to show the prize.
 */
namespace Fernhallow;

/// <summary>Builds the window in which a box opens and shows the new item.</summary>
internal static class RevealWindow
{
    /// <summary>
    /// Each name serves twice in Compose: as the last part of a path below Suitcase/Box, and as the
    /// source of a texture suffix. A renamed part must be changed in the scenery as well.
    /// </summary>
    private static readonly string[] _suitcase = ["OpenLid", "Inside", "Base", "Lid", "Locks"];

    internal static SceneObject Compose()
    {
        // The window begins with the colours of a gift, because only gifts can appear before the player has tapped an offer.
        var giftColors = TableFile.Read("reveal-colors").First(static r => r.Text("set") == nameof(Rarity.Gift));
        // The window gets this Group below as its backgroundCanvasGroup, so it must be added
        // before the window is created.
        var scenery = RevealScenery.Compose(giftColors).With(new Group());
        // leaves room for the item and the buttons
        var opening = scenery.Part("Opening").At(RectLayout.Center(1920, 1080, 0, 19)).Sized(0.85f);
        var title = Ui.Heading(Ui.Key("Reveal_Yours"), RectLayout.Center(1100, 100, 0, 456), 64);
        var item = ItemTile.Compose(RectLayout.Center(284, 284, 0, 246));
        var stars = RarityCard.StarRow();
        var copies = Ui.Heading("", RectLayout.At(1, 0.5f, 120, 80, 130, -20), 60);
        // As children of the item tile, the stars and the number of copies are hidden and shown
        // with it, although the window's Prize doesn't list them.
        item.Children.Add([stars, copies]);
        var later = Ui.TextButton(Ui.Key("Reveal_Later"), Ui.GoBack, RectLayout.Center(296, 92, -170, -452), ButtonStyle.Secondary);
        // No action is given here, because the window adds OnClickAssign when it starts. A second
        // action would run in addition to it.
        var wear = Ui.TextButton(Ui.Key("Reveal_Wear"), null, RectLayout.Center(296, 92, 170, -452));
        // the hand points at the button from the side, so that its text stays readable
        var hand = PointingHand.At(RectLayout.Center(110, 110, 356, -474));
        var (anticipation, explosion) = (Sparks(rate: 16), Sparks(rate: 0));
        // This container is the window's _ParticleObject, which stays inactive until the item
        // appears. That ties the burst to the reveal, while the other emitter belongs to the box.
        var sparks = Ui.Container("Sparks", RectLayout.Center(4, 4, 0, 230)).With(explosion);
        var animator = opening.Get<Animator>()!;
        opening.Children.Add(Ui.Container("Anticipation", RectLayout.Center(4, 4, 0, -60)).With(anticipation));
        scenery.Components.Add(new SuitcaseCinematic
        {
            _AnimationObject = opening, _Animator = animator, OpenAnimation = SuitcaseCinematic.GIFT_OPEN_ANIMATION,
        });
        scenery.Components.Add(new SuitcaseBackgroundChanger
        {
            targetMaterial = Part("Background", scenery).Palette!, label = title.Label(),
        });
        // Pairs each image of the box with its suffix: "OpenLid" gives "-open/lid", while "Base"
        // falls through to "/base".
        scenery.Components.Add(new SuitcaseColorsAndTextures
        {
            suitcase = [.. _suitcase.Select(name => (Part("Suitcase/Box/" + name, opening), name switch
            {
                "OpenLid" => "-open/lid",
                "Inside" => "-open/inside",
                _ => "/" + name.ToLowerInvariant(),
            }))],
            suitcaseOutlineMaterial = Part("Background", scenery).Palette!,
            particleAnticipation = anticipation,
            particleExplosion = explosion,
            shadow = Part("Shadow", opening),
            initialGlow = Part("InitialGlow", opening),
            glow = Part("Glow", opening),
            wave = Part("Wave", opening),
            wave2 = Part("Wave2", opening),
            raylight = Part("Raylight", opening),
            rayLights = [Part("RayLights", opening)],
        });
        var prize = Ui.Container("Prize", RectLayout.Center(1920, 1080), title, sparks, item, later, wear, hand);
        var window = new SuitcaseBFDUI
        {
            ID = WindowIDs.SUITCASE_BFD_WINDOW_ID,
            HoldsUnsavedWork = true,
            _SelectedRarity = Rarity.Gift,
            _AssignButton = wear,
            _ExitButton = later,
            _ItemDisplay = item.Get<BasicItemDisplay>()!,
            _ParticleObject = sparks,
            handTutorial = hand,
            Title = title,
            Stars = stars,
            Copies = copies.Label(),
            TargetRectTransform = prize.Transform,
            backgroundCanvasGroup = scenery.Get<Group>(),
            backgroundTargetAlpha = 1,
        };
        // Evaluated on demand, because the item is chosen long after Compose. The tutorial piece
        // leaves only the other button, which leads to the wardrobe.
        later.Button().CanExecute = () => !window.IsTutorialPiece;
        return Ui.Canvas(window.ID, 170, scenery, prize).With(window);
    }

    /// <summary>
    /// The path must lead to an object with an Image, since the result is used without a null
    /// check.
    /// </summary>
    private static Image Part(string path, SceneObject of) => of.Part(path).Get<Image>()!;

    /// <summary>
    /// The rate selects one of two modes. With 16 there is no burst and the duration is 1.5, with 0
    /// there is a burst of 26 and the duration is 0.1.
    /// </summary>
    private static ParticleEmitter Sparks(float rate) => new()
    {
        Sprite = Sprites.Get("fx-sparkle"),
        Rate = rate,
        BurstCount = rate > 0 ? 0 : 26,
        PlaysAtStart = true,
        Duration = rate > 0 ? 1.5f : 0.1f,
        SpawnRadius = new Vector2(150, 110),
        Speed = (120, 520),
        Lifetime = (0.6f, 1.5f),
        Width = (26, 58),
        Acceleration = new Vector2(0, -160),
    };
}
