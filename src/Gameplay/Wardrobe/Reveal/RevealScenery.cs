namespace Fernhallow;

/// <summary>
/// Builds the scenery in which an item comes out of a suitcase or a gift: the light, and the box on a slice of wood. The animator on the
/// object "Opening" plays the clips "Maleta_Open_1" and "Gift_Open_1". Images that are tinted with a set of colours are white in their
/// files.
/// </summary>
internal static class RevealScenery
{
    internal const string OutlineColor = "_OutlineColor";

    private const float BoxSize = 560;

    /// <summary>Position of the lower end of every box, as a fraction of its drawing.</summary>
    private static readonly Vector2 _foot = new(0.5f, 34 / 320f);

    /// <summary>Position of the edge around which the lids turn, as a fraction of the drawing.</summary>
    private static readonly Vector2 _edge = new(0.5f, 144 / 320f);

    /// <summary>Position of the middle of the gift's lid, as a fraction of the drawing.</summary>
    private static readonly Vector2 _bow = new(0.5f, 180 / 320f);

    /// <param name="colors">Row of the table "reveal-colors".</param>
    internal static SceneObject Compose(TableRow colors)
    {
        var suitcase = colors.Text("drawing") is "box-gems" ? "box-gems" : "box-coins";
        var tones = new Palette { { OutlineColor, Of("SuitcaseOutlineColor") } };
        Paint(tones, colors);
        var motifs = Shown("Motifs", "reveal-motifs", Color.White.Fade(0.55f), RectLayout.Fill());
        motifs.Get<Image>()!.FillsAndCrops = true;
        return Ui.Container("Reveal", RectLayout.Fill(),
            Ui.Container("Background", RectLayout.Fill()).With(new Image { ReplacesWorld = true }).Toned(tones, PatternColors.Base),
            Light("Dawn", "reveal-glow", Color.White.Fade(0.5f), 2300, 1700).Toned(tones, PatternColors.Base1),
            motifs.Toned(tones, PatternColors.Icon),
            Ui.Container("Opening", RectLayout.Center(1920, 1080),
                Light("RayLights", "reveal-rays", Of("baseColor1"), 5200, 5200, -90), // large enough to fill a high window while it rotates
                Light("InitialGlow", "reveal-glow", Of("InitialGlowColor"), 760, 760, -130),
                Light("Wave2", "reveal-wave", Of("Wave2Color"), 400, 400, -130),
                Light("Wave", "reveal-wave", Of("WaveColor"), 400, 400, -130),
                Light("Stage", "wardrobe-stage", Color.White, 640, 240, -390),
                Light("Glow", "reveal-glow", Of("GlowColor"), 900, 900, 60),
                Light("Raylight", "reveal-beam", Of("RaylightColor"), 560, 700, -180, pivotY: 0),
                Light("Shadow", "reveal-glow", Of("ShadowColor").Fade(0.5f), 460, 90, -345),
                Box("Suitcase", Group("Box",
                    Part("OpenLid", suitcase + "-open/lid", _edge).Holding(Outline("open", tones)),
                    Part("Inside", suitcase + "-open/inside", _edge),
                    Part("Base", suitcase + "/base", _foot).Holding(Outline("base", tones)),
                    Part("Lid", suitcase + "/lid", _edge).Holding(Outline("lid", tones)),
                    Part("Locks", suitcase + "/locks", _edge))),
                Box("Gift",
                    Part("LidShadow", "box-gift/shadow", _foot),
                    Group("Box", Part("Frill", "box-gift-open/lid", _edge), Part("Inside", "box-gift-open/inside", _edge),
                        Part("Base", "box-gift/base", _foot)),
                    Group("Lid", Part("Turn", "box-gift/lid", _bow))))
                .With(new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Suitcase") }
                    .On("PlaySound", static name => Zelt.AudioManager?.PlaySoundOneShotByName(name))));

        Color Of(string column) => colors.Hex(column);
    }

    /// <summary>Applies a set of colours to everything behind the suitcase.</summary>
    internal static void Paint(Palette palette, TableRow colors)
    {
        palette[PatternColors.Base] = colors.Hex("baseColor");
        palette[PatternColors.Base1] = colors.Hex("baseColor1");
        palette[PatternColors.Icon] = colors.Hex("iconColor");
    }

    private static SceneObject Outline(string part, Palette palette) =>
        Part("Outline", "box-outline/" + part, RectLayout.Middle).Toned(palette, OutlineColor);

    private static SceneObject Light(string name, string picture, Color tint, float width, float height, float y = 0,
        float pivotY = 0.5f) =>
        Shown(name, picture, tint, RectLayout.Center(width, height, 0, y) with { Pivot = new Vector2(0.5f, pivotY) });

    private static SceneObject Box(string name, params SceneObject[] parts) =>
        Ui.Container(name, RectLayout.Center(BoxSize, BoxSize, 0, -345) with { Pivot = _foot }, parts);

    private static SceneObject Group(string name, params SceneObject[] parts) => Ui.Container(name, FillParent(_foot), parts);

    private static SceneObject Part(string name, string picture, Vector2 pivot) => Shown(name, picture, Color.White, FillParent(pivot));

    /// <summary>
    /// Returns a layout with the size of the parent. If parent and child have the same pivot, the child is at position 0,0, as the
    /// animation clips expect.
    /// </summary>
    private static RectLayout FillParent(Vector2 pivot) => RectLayout.Fill() with { Pivot = pivot };

    private static SceneObject Shown(string name, string picture, Color tint, RectLayout rect) => new(name)
    {
        Rect = rect,
        Components = { new Image { Sprite = Sprites.Get(picture), Tint = tint, TakesTouches = false } },
    };
}
