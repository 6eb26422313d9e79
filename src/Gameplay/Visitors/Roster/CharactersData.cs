namespace Fernhallow;

/// <summary>Something that a neighbour likes or fears, with its icon.</summary>
public readonly record struct CharacterPreference(string Name, Sprite? Icon);

/// <summary>Data of an animal that can become a neighbour.</summary>
public sealed class CharactersData : DataAsset
{
    public required string ID { get; init; }

    /// <summary>Name of the drawing of the figure.</summary>
    public required string Figure { get; init; }

    /// <summary>Skin colour that replaces the colour in the drawing. Null keeps the original colour.</summary>
    public Color? Skin { get; init; }

    /// <summary>Size of the figure; 1 is the usual size.</summary>
    public float Size { get; init; } = 1;

    /// <summary>Speed of walking and working; 1 is the usual speed.</summary>
    public float Pace { get; init; } = 1;

    /// <summary>Names of the clothes that the neighbour wears when it arrives.</summary>
    public IReadOnlyList<string> Outfit { get; init; } = [];

    public required CharacterAnimations Animations { get; init; }

    public string DefaultNameKey { get; init; } = "";
    public string BirthDateKey { get; init; } = "";
    public string DescriptionKey { get; init; } = "";

    /// <summary>Whether the neighbour speaks little. Long speeches are then left to other neighbours.</summary>
    public bool SpeaksLittle { get; init; }

    public NatureTypes Nature { get; init; } = NatureTypes.None;
    public ConstellationTypes ConstellationType { get; init; } = ConstellationTypes.None;

    public CharacterPreference BelovedThigs => Preference("likes");
    public CharacterPreference FearedThings => Preference("fears");

    /// <summary>Dialogue of the neighbour's introduction, or null if there is none.</summary>
    public Template? IntroductionFlowchart => Resources.Load<Template>($"{FlowchartFile.Folder}/{ID}");

    /// <summary>Name of the neighbour in dialogue files: "Scout" for the id "character.scout".</summary>
    public string SpeakerKey => SpeakerKeyOf(ID);

    public ZeltCharacter? TarnelCharacter => Speakers.Find(SpeakerKey);

    public string PoolKey => "Visitor_" + ID;

    /// <summary>Original name of the neighbour in the player's language.</summary>
    public string DefaultName => Localization.Get(DefaultNameKey);

    /// <summary>Whether the text is the neighbour's original name in any language.</summary>
    internal bool IsOwnName(string name) => Localization.IsTextOf(DefaultNameKey, name);

    public Sprite? Icon => Sprites.Find("icon-" + Figure);

    /// <summary>Same sprite as <see cref="Icon"/>, because all portraits are drawn with an outline.</summary>
    public Sprite? OutlineIcon => Icon;

    private string ShortName => ShortNameOf(ID);

    /// <summary>Localisation key of the text about what the neighbour likes.</summary>
    internal string LikesKey => TextKey("likes");

    /// <summary>Localisation key of the text about what the neighbour fears.</summary>
    internal string FearsKey => TextKey("fears");

    /// <summary>Localisation key of what the neighbour says about a photo of itself.</summary>
    internal string PictureKey => TextKey("picture");

    /// <summary>Localisation key of what the neighbour says after a rest that brings the player a gem.</summary>
    internal string RestedKey => TextKey("rested");

    internal static string SpeakerKeyOf(string id) => char.ToUpperInvariant(ShortNameOf(id)[0]) + ShortNameOf(id)[1..];

    private static string ShortNameOf(string id) => id[(id.IndexOf('.') + 1)..];

    private string TextKey(string kind) => $"CHARACTER_{ShortName.ToUpperInvariant()}_{kind.ToUpperInvariant()}";

    private CharacterPreference Preference(string kind) =>
        new(Localization.Get(TextKey(kind)), Sprites.Find($"icon-{kind}-{ShortName}"));
}

/// <summary>List of all animals that can become neighbours. For an unknown id it returns the first one.</summary>
public sealed class CharactersDatabase(IReadOnlyList<CharactersData> characters) : DataAsset
{
    internal const string Path = "CharactersDatabase";

    public IReadOnlyList<CharactersData> Characters { get; } = characters;

    public int BaseRequestsByCharacter { get; init; }
    public int BaseTimeResting { get; init; }

    public CharactersData DefaultCharacter => Characters[0];

    /// <summary>All animals with this star sign.</summary>
    public IReadOnlyList<CharactersData> BornUnder(ConstellationTypes sign) => [.. Characters.Where(c => c.ConstellationType == sign)];

    public CharactersData GetCharacterByID(string id) => Characters.FirstOrDefault(c => c.ID == id) ?? DefaultCharacter;

    /// <summary>
    /// Returns the dialogue variables for the names of all neighbours. They contain the original names, until the player renames a
    /// neighbour.
    /// </summary>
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
