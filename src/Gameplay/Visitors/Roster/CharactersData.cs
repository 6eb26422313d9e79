namespace Fernhallow;

/// <summary>Something that a neighbour likes, or is afraid of.</summary>
public readonly record struct CharacterPreference(string Name, Sprite? Icon);

/// <summary>One animal that can come to live in the village.</summary>
public sealed class CharactersData : DataAsset
{
    public required string ID { get; init; }

    /// <summary>Its drawing.</summary>
    public required string Figure { get; init; }

    /// <summary>Another colour than the drawing's own, or nothing.</summary>
    public Color? Skin { get; init; }

    /// <summary>Beside others, whose usual size is 1.</summary>
    public float Size { get; init; } = 1;

    /// <summary>How fast it walks and works; 1 is the usual.</summary>
    public float Pace { get; init; } = 1;

    /// <summary>What it wears when it comes.</summary>
    public IReadOnlyList<string> Outfit { get; init; } = [];

    /// <summary>What it plays on which occasion.</summary>
    public required CharacterAnimations Animations { get; init; }

    public string DefaultNameKey { get; init; } = "";
    public string BirthDateKey { get; init; } = "";
    public string DescriptionKey { get; init; } = "";

    /// <summary>A whole sentence from it is an event: long speeches are left to the others.</summary>
    public bool SpeaksLittle { get; init; }

    public NatureTypes Nature { get; init; } = NatureTypes.None;
    public ConstellationTypes ConstellationType { get; init; } = ConstellationTypes.None;

    public CharacterPreference BelovedThigs => Preference("likes");
    public CharacterPreference FearedThings => Preference("fears");

    /// <summary>The dialogue of the first meeting.</summary>
    public Template? IntroductionFlowchart => Resources.Load<Template>($"{FlowchartFile.Folder}/{ID}");

    /// <summary>How dialogues call it: "Scout" for "character.scout".</summary>
    public string SpeakerKey => SpeakerKeyOf(ID);

    public ZeltCharacter? TarnelCharacter => Speakers.Find(SpeakerKey);

    public string PoolKey => "Visitor_" + ID;

    /// <summary>Its name in the player's language.</summary>
    public string DefaultName => Localization.Get(DefaultNameKey);

    /// <summary>Whether it is called as it came, in any language.</summary>
    internal bool IsOwnName(string name) => Localization.IsTextOf(DefaultNameKey, name);

    public Sprite? Icon => Sprites.Find("icon-" + Figure);

    /// <summary>The same: all portraits are drawn with an outline.</summary>
    public Sprite? OutlineIcon => Icon;

    private string ShortName => ShortNameOf(ID);

    /// <summary>The words for what it likes, and for what it is afraid of.</summary>
    internal string LikesKey => PreferenceKey("likes");

    /// <inheritdoc cref="LikesKey"/>
    internal string FearsKey => PreferenceKey("fears");

    internal static string SpeakerKeyOf(string id) => char.ToUpperInvariant(ShortNameOf(id)[0]) + ShortNameOf(id)[1..];

    private static string ShortNameOf(string id) => id[(id.IndexOf('.') + 1)..];

    private string PreferenceKey(string kind) => $"CHARACTER_{ShortName.ToUpperInvariant()}_{kind.ToUpperInvariant()}";

    private CharacterPreference Preference(string kind) =>
        new(Localization.Get(PreferenceKey(kind)), Sprites.Find($"icon-{kind}-{ShortName}"));
}

/// <summary>All animals. An unknown id means the first one.</summary>
public sealed class CharactersDatabase(IReadOnlyList<CharactersData> characters) : DataAsset
{
    internal const string Path = "CharactersDatabase";

    public IReadOnlyList<CharactersData> Characters { get; } = characters;

    public int BaseRequestsByCharacter { get; init; }
    public int BaseTimeResting { get; init; }

    public CharactersData DefaultCharacter => Characters[0];

    /// <summary>Everybody who shares a sign.</summary>
    public IReadOnlyList<CharactersData> BornUnder(ConstellationTypes sign) => [.. Characters.Where(c => c.ConstellationType == sign)];

    public CharactersData GetCharacterByID(string id) => Characters.FirstOrDefault(c => c.ID == id) ?? DefaultCharacter;

    /// <summary>How dialogues call everybody, until the player gives somebody another name.</summary>
    internal static IEnumerable<VariableBase> Names() => TableFile.Read("characters").Select(static r =>
        VariableTable.Define(SpeakerNames.Collection, CharactersData.SpeakerKeyOf(r.Text("id")), $"{{%{r.Text("nameKey")}}}"));

    internal static CharactersDatabase Read() => new([.. TableFile.Read("characters").Select(static r => new CharactersData
    {
        ID = r.Text("id"),
        Name = r.Text("id"),
        Figure = r.Text("figure"),
        Skin = r.Text("skin").Length > 0 ? r.Hex("skin") : null,
        Outfit = r.Text("outfit").Split(' ', StringSplitOptions.RemoveEmptyEntries),
        Size = r.Float("size"),
        Pace = r.Float("pace"),
        Animations = CharacterAnimations.Read(r),
        Nature = r.EnumValue<NatureTypes>("nature"),
        ConstellationType = r.EnumValue<ConstellationTypes>("constellation"),
        DefaultNameKey = r.Text("nameKey"),
        BirthDateKey = r.Text("birthKey"),
        DescriptionKey = r.Text("descriptionKey"),
        SpeaksLittle = r.Int("speaksLittle") == 1,
    })])
    { Name = Path };
}
