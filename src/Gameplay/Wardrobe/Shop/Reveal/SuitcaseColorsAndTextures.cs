/*
 * Dresses the opening suitcase in two independent ways. The three Apply overrides go through
 * ChangeState to ApplySettings, which finds a colour set by name and writes it to the images, the
 * outline and the particles. A tap on a box in either store goes to ShowBox, which replaces only
 * the sprites of the outside. Both paths write to the same suitcase images, so the later call
 * decides how the outside looks.
 */
namespace Fernhallow;

/// <summary>Sets the drawing of the suitcase that opens, and the colours of the light around it.</summary>
public sealed class SuitcaseColorsAndTextures : RevealColors
{
    /// <summary>
    /// The member names are also keys: ChangeState turns Premium into "Premium" and looks for a set
    /// with exactly that name. Rename a member only together with its entry in the table.
    /// </summary>
    public enum State
    {
        Basic,
        Premium,
        Gift,
    }

    /// <summary>Images of the suitcase's parts, each with the end of its sprite's name.</summary>
    public required IReadOnlyList<(Image Image, string Part)> suitcase { get; init; }
    /// <summary>Colours of the suitcase's outline.</summary>
    public required Palette suitcaseOutlineMaterial { get; init; }
    public required ParticleEmitter particleAnticipation { get; init; }
    public required ParticleEmitter particleExplosion { get; init; }
    public required Image shadow { get; init; }
    public required Image initialGlow { get; init; }
    public required Image glow { get; init; }
    public required Image wave2 { get; init; }
    public required Image wave { get; init; }
    public required Image raylight { get; init; }
    public required IReadOnlyList<Image> rayLights { get; init; }
    /// <summary>
    /// The initializer reads the table for each new instance, even if the creator then assigns a
    /// list of its own.
    /// </summary>
    public IReadOnlyList<ScriptablesSuitcaseCinematicVFXColors> vfxColors { get; init; } =
        [.. TableFile.Read("reveal-colors").Select(static r =>
            new ScriptablesSuitcaseCinematicVFXColors(r.Text("set"), SuitcaseCinematic_VFX_Colors.Of(r)))];

    public void ChangeState(State state)
    {
        // A number cast to State without a matching member, such as (State)7, is ignored here,
        // because its text "7" is not the name of a state.
        if (Enum.IsDefined(state)) ApplySettings(state.ToString());
    }

    /// <summary>
    /// The comparison is case-sensitive. If two sets share a name the first one wins, and an
    /// unknown name gives null.
    /// </summary>
    public SuitcaseCinematic_VFX_Colors? GetColorsByName(string name) => vfxColors.FirstOrDefault(c => c.name == name)?.colors;

    public void ApplySettings(string colorSetName)
    {
        // An unknown name leaves the sprites and colours of the previous set in place.
        if (GetColorsByName(colorSetName) is not { } colors) return;
        if (colors.Texture != "box-gift") // a gift has its own animation, in which no suitcase is visible
        {
            // The sprite's name is the drawing followed by the part's ending, so "box-coins" and
            // an ending "/x" give "box-coins/x".
            foreach (var (image, part) in suitcase) image.Sprite = Sprites.Get(colors.Texture + part);
        }
        suitcaseOutlineMaterial[RevealScenery.OutlineColor] = colors.SuitcaseOutlineColor;
        // The shadow keeps the alpha of its image and takes only red, green and blue from the set.
        // The other tints take the set's alpha too.
        shadow.Tint = colors.ShadowColor with { A = shadow.Tint.A };
        (initialGlow.Tint, glow.Tint) = (colors.InitialGlowColor, colors.GlowColor);
        (wave.Tint, wave2.Tint) = (colors.WaveColor, colors.Wave2Color);
        raylight.Tint = colors.RaylightColor;
        SetRayLightsColor(colors.RayLightsColor);
        (particleAnticipation.StartColor, particleExplosion.StartColor) = (colors.AnticipationColor, colors.ExplosionColor);
    }

    public void SetRayLightsColor(Color color)
    {
        foreach (var light in rayLights) light.Tint = color;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // The events of the two stores pass different box types. ShowBox accepts their common type
        // StoreBoxData, so one handler serves both.
        Listen(() => StoreClotheBoxContainerUI.OnSuitcaseSelectedToBuy += ShowBox,
            () => StoreClotheBoxContainerUI.OnSuitcaseSelectedToBuy -= ShowBox);
        Listen(() => StoreLooksBoxContainerUI.OnSuitcaseSelectedToBuy += ShowBox,
            () => StoreLooksBoxContainerUI.OnSuitcaseSelectedToBuy -= ShowBox);
    }

    private protected override void ApplyBasic() => ChangeState(State.Basic);

    private protected override void ApplyPremium() => ChangeState(State.Premium);

    private protected override void ApplyGift() => ChangeState(State.Gift);

    /// <summary>Shows the drawing of the box that is about to open. Only the outside differs between the boxes.</summary>
    private void ShowBox(StoreBoxData box)
    {
        // A leading slash in the ending marks a part of the outside. The other parts keep the
        // sprite that they already have.
        foreach (var (image, part) in suitcase.Where(static p => p.Part.StartsWith('/'))) image.Sprite = Sprites.Get(box.IconName + part);
    }
}
