namespace Fernhallow;

/// <summary>
/// Image of a hair style in the player's colour: on the head of the player's figure, or on a stand of linen and wood.
/// </summary>
public sealed class HairPortrait : Component
{
    private static readonly string[] _face = ["head--skin", "cheeks--blush", "mouth--mouth", "nose--nose", "eyes"];
    private static readonly string[] _ears = ["side-ear-l--skin", "side-ear-l", "side-ear-r--skin", "side-ear-r"];
    private static readonly string[] _behind = ["hair-back"], _onTop = ["hair-top", "forehead"];

    private readonly Palette _palette = new();

    /// <summary>Width and height that are available for the whole head, in pixels.</summary>
    public required float HeadSize { get; init; }

    /// <summary>
    /// Whether the hair is shown on a stand instead of the player's head. Stores and presents use the stand, so that no head has a price.
    /// </summary>
    public bool OnStand { get; init; }

    internal void Show(AvatarHairStyleData style)
    {
        foreach (var old in Owner.Children.ToArray()) old.Destroy();
        var hair = Sprites.Parts(style.Drawing).Where(static p => !p.Name.Contains(FigureBones.UnderHat, StringComparison.Ordinal));
        var (behind, onTop) = (hair.Where(static p => IsIn(p, _behind)).ToArray(), hair.Where(static p => IsIn(p, _onTop)).ToArray());
        Sprite[] head = OnStand ? [Sprites.Get("wig-stand/stand")] : [.. Own(_face)];
        Sprite[] ears = OnStand || behind.Length > 0 ? [] : [.. Own(_ears)]; // long hair hides them
        Sprite[] parts = [.. behind, .. head, .. hair.Except([.. behind, .. onTop]), .. ears, .. onTop];
        var from = parts.Select(static p => p.TrimOffset).Aggregate(Vector2.Min);
        var to = parts.Select(static p => p.TrimOffset + p.TrimmedSize).Aggregate(Vector2.Max);
        var scale = HeadSize / Math.Max(to.X - from.X, to.Y - from.Y);
        foreach (var part in parts)
        {
            var (size, aside) = (part.Size * scale, (part.Size - from - to) / 2 * scale);
            var name = part.Name[(part.Name.IndexOf('/') + 1)..];
            var image = Ui.Image(part, RectLayout.Center(size.X, size.Y, aside.X, -aside.Y)).Named(name);
            Owner.Children.Add(name.Split("--") is [_, var tone] ? image.Toned(_palette, tone) : image);
        }
    }

    protected override void OnEnabled()
    {
        Color();
        Listen<Action<AvatarLookData>>(
            _ => Color(), static l => AvatarManager.OnLooksUpdate += l, static l => AvatarManager.OnLooksUpdate -= l);
    }

    private void Color()
    {
        var skin = AvatarManager.Instance.GetSkinColor();
        (_palette["skin"], _palette["blush"], _palette["mouth"], _palette["nose"]) =
            (skin.skinTone, skin.blushTone, skin.mouthTone, skin.noseTone);
        var hair = AvatarManager.Instance.GetHairColor();
        (_palette["hair"], _palette["shine"]) = (hair.hairColor, hair.Shine);
    }

    private static IEnumerable<Sprite> Own(string[] groups) => groups.Select(static g => Sprites.Get("figure-avatar/" + g));

    private static bool IsIn(Sprite part, string[] slots) => slots.Any(slot => part.Name.Contains(slot, StringComparison.Ordinal));
}
