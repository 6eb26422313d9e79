namespace Fernhallow;

/// <summary>Image of a head with a certain hair style, in the colours of the player's figure.</summary>
public sealed class HairPortrait : Component
{
    private static readonly string[] _face = ["head--skin", "cheeks--blush", "mouth--mouth", "nose--nose", "eyes"];
    private static readonly string[] _ears = ["side-ear-l--skin", "side-ear-r--skin"];
    private static readonly string[] _behind = ["hair-back"], _onTop = ["hair-top", "forehead"];

    private readonly Palette _palette = new();

    /// <summary>Width and height that are available for the whole head, in pixels.</summary>
    public required float HeadSize { get; init; }

    internal void Show(AvatarHairStyleData style)
    {
        foreach (var old in Owner.Children.ToArray()) old.Destroy();
        var hair = Sprites.Parts(style.Drawing).Where(static p => !p.Name.Contains(FigureBones.UnderHat, StringComparison.Ordinal));
        var (behind, onTop) = (hair.Where(static p => IsIn(p, _behind)).ToArray(), hair.Where(static p => IsIn(p, _onTop)).ToArray());
        var ears = behind.Length > 0 ? [] : _ears; // long hair hides them
        Sprite[] parts = [.. behind, .. Own(_face), .. hair.Except([.. behind, .. onTop]), .. Own(ears), .. onTop];
        var from = parts.Select(static p => p.TrimOffset).Aggregate(Vector2.Min);
        var to = parts.Select(static p => p.TrimOffset + p.TrimmedSize).Aggregate(Vector2.Max);
        var scale = HeadSize / Math.Max(to.X - from.X, to.Y - from.Y);
        foreach (var part in parts)
        {
            var (size, aside) = (part.Size * scale, (part.Size - from - to) / 2 * scale);
            var name = part.Name[(part.Name.IndexOf('/') + 1)..];
            Owner.Children.Add(Ui.Image(part, RectLayout.Center(size.X, size.Y, aside.X, -aside.Y)).Named(name)
                .Toned(_palette, name.Split("--")[^1]));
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
