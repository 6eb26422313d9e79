namespace Fernhallow;

/// <summary>Image of a head with a certain hair style, in the colours of the player's figure.</summary>
public sealed class HairPortrait : Component
{
    private const string Behind = "hair-back";

    private static readonly string[] _face =
        ["long-ear-l--skin", "long-ear-r--skin", "head--skin", "cheeks--blush", "mouth--mouth", "nose--nose", "eyes"];

    private readonly Palette _palette = new();

    /// <summary>Width and height that are available for the whole head, in pixels.</summary>
    public required float HeadSize { get; init; }

    internal void Show(AvatarHairStyleData style)
    {
        foreach (var old in Owner.Children.ToArray()) old.Destroy();
        var hair = Sprites.Parts(style.Drawing).Where(static p => !p.Name.Contains(FigureBones.UnderHat, StringComparison.Ordinal));
        var face = _face.Select(static part => Sprites.Get("figure-avatar/" + part));
        Sprite[] parts = [.. hair.Where(IsBehind), .. face, .. hair.Where(static p => !IsBehind(p))];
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

    private static bool IsBehind(Sprite part) => part.Name.Contains(Behind, StringComparison.Ordinal);
}
