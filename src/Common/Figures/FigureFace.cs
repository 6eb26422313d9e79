namespace Fernhallow;

/// <summary>
/// Shows moods on a figure's face. Closed lids replace the eyes, and the mouth of the mood replaces the figure's own. Most figures share
/// the drawing "face". A figure with a special mouth has its own drawing, such as "face-frog".
/// </summary>
internal sealed class FigureFace(FigureBones bones, string drawing) : Component, IHasLabel
{
    /// <summary>Names of the drawing's groups for one mood, without their prefixes such as "lids-".</summary>
    private sealed record Expression(string Lids = "", string Brows = "", string Mouth = "", string Cheeks = "", string Extra = "");

    private static readonly Dictionary<string, Expression> _moods = new(StringComparer.Ordinal)
    {
        ["Neutral"] = new(),
        ["Thinking"] = new(Brows: "thinking", Mouth: "small"),
        ["Loving"] = new(Lids: "glad", Mouth: "open", Cheeks: "hot", Extra: "heart"),
        ["Sad"] = new(Brows: "sad", Mouth: "sad", Extra: "tear"),
        ["Ashamed"] = new(Lids: "closed", Brows: "sad", Mouth: "wavy", Cheeks: "hot"),
        ["Surprised"] = new(Brows: "raised", Mouth: "o"),
        ["Glad"] = new(Lids: "glad", Mouth: "open"),
        ["Content"] = new(Lids: "glad"),
        ["Asleep"] = new(Lids: "closed"),
        ["Yawning"] = new(Lids: "squeezed", Mouth: "yawn", Extra: "tear"),
        ["Tired"] = new(Brows: "sad", Mouth: "small"),
        ["Humming"] = new(Lids: "closed", Mouth: "o"),
        ["Busy"] = new(Mouth: "firm"),
        ["Working"] = new(Brows: "firm", Mouth: "firm", Extra: "drop"),
    };

    private readonly string _ownFace = drawing.Replace("figure-", "face-", StringComparison.Ordinal);
    private readonly SpriteRenderer _lids = bones.Add("lids", "lines", null, 0, worn: true);
    private readonly SpriteRenderer _brows = bones.Add("brows", "lines", null, 0, worn: true);
    private readonly SpriteRenderer _cheeks = bones.Add("cheeks", "blush", null, 0.9f, worn: true);
    private readonly SpriteRenderer _extra = bones.Add("extra", null, null, 0, worn: true);
    private readonly SpriteRenderer[] _mouth =
    [
        bones.Add("mood-mouth", "mouth", null, 0, worn: true),
        bones.Add("mood-mouth", "tongue", null, 0.1f, worn: true),
        bones.Add("mood-mouth", null, null, 0.2f, worn: true),
    ];

    private string _shown = "Neutral";

    /// <summary>Names of all moods.</summary>
    internal static IReadOnlyCollection<string> Moods => _moods.Keys;

    /// <summary>Name of the mood that the face shows unless a clip sets <see cref="Label"/>.</summary>
    internal string Mood { get; set => Show(field = value); } = "Neutral";

    /// <summary>Name of the mood that the current clip sets, or an empty string.</summary>
    public string Label { get; set => Show((field = value).Length > 0 ? value : Mood); } = "";

    private void Show(string mood)
    {
        if (Label.Length > 0) mood = Label;
        if (mood == _shown || !_moods.TryGetValue(mood, out var expression)) return;
        _shown = mood;
        _lids.Sprite = Find("lids-", expression.Lids);
        _brows.Sprite = Find("brows-", expression.Brows);
        _cheeks.Sprite = Find("cheeks-", expression.Cheeks, "--blush");
        _extra.Sprite = Find("extra-", expression.Extra);
        var own = Sprites.Find($"{_ownFace}/mouth-open--mouth") != null;
        var any = false;
        foreach (var part in _mouth)
        {
            part.Sprite = Find("mouth-", expression.Mouth, part.ColorName == null ? "" : "--" + part.ColorName, own ? _ownFace : "face");
            any |= part.Sprite != null;
        }
        bones.Bone("Body/Head/Mouth").Active = !any;
        bones.Bone("Body/Head/Eyes").Active = _lids.Sprite == null;
    }

    private static Sprite? Find(string kind, string name, string tone = "", string face = "face") =>
        name.Length == 0 ? null : Sprites.Find($"{face}/{kind}{name}{tone}");
}
