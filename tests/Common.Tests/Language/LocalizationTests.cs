/*
 * Tests text lookup, nested placeholders, the choice of a language and the spaces for line breaks.
 * The constructor clears the saved preferences and then registers tables from CSV files that it
 * writes to a temporary folder, so a test starts without a chosen language. Localization and
 * Preferences are static and outlive a single test, which is why the setup is repeated for each
 * one. Restarting the headless game shows what survives in the preferences.
 */
namespace Fernhallow.Tests;

public sealed class LocalizationTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("texts").FullName;
    private readonly HeadlessGame _game = new();

    public LocalizationTests()
    {
        const string font = "Assets/Resources/Fonts/OpenSans/OpenSans.asset";
        File.WriteAllText(Path.Combine(_folder, "_languages.csv"),
            "languageCode,languageHeader,languageEnName,languageOrig,languageDirection,fontTTF,fontSdf\n" +
            $"en,English,English,English,ltr,{font},{font}\n\"zh-Hans,zh-CN\",Chinese,Chinese,中文,ltr,{font},{font}\nar,Arabic,Arabic,العربية,rtl,{font},{font}\n");
        // ActorID is a column without a language and is read by GetCommand. Loop contains itself
        // once and Twins twice, so unlimited replacement would never end, and Twins would double
        // with each round.
        File.WriteAllText(Path.Combine(_folder, "a.csv"),
            "Key,English,Chinese,Arabic,ActorID\nA,\"Hi, {%B}\",A中,A-ar,bear\nB,{$1},B中,B-ar,\nLoop,{%Loop}!,L中,L-ar,\nTwins,{%Twins}{%Twins},T中,T-ar,\nFormat,{0} and {1},{0} 和 {,F-ar,\nGold,Gold: {$5},G中,G-ar,\n");
        Preferences.DeleteAll();
        PresentationSetup.Register();
        TextTables.Register(_folder);
    }

    public void Dispose()
    {
        PresentationSetup.Register();
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Nested_placeholders_are_replaced_and_endless_loops_are_stopped()
    {
        // Replacement goes on inside inserted text: {%B} becomes {$1}, which then becomes Sam.
        Assert.Equal("Hi, Sam", Localization.Get("A", "Sam"));
        // Two arguments can't fill {$5}. Get leaves it as written, while SubstituteVariables below
        // marks it as [$5].
        Assert.Equal("Gold: {$5}", Localization.Get("Gold", "a", "b"));
        Assert.Equal("Hi Sam, [$5]", Localization.SubstituteVariables("Hi {$1}, {$5}", "Sam"));
        Assert.StartsWith("{%Loop}!!", Localization.Get("Loop"));
        // Since Twins grows by doubling, the limit has to hold the length down as well as the
        // number of rounds.
        Assert.InRange(Localization.Get("Twins").Length, 1000, 30_000);
        _game.Expect("There is no text \"None\"");
        Assert.Equal("[None]", Localization.Get("None"));
        Assert.Equal("bear", Localization.GetCommand("A", "ActorID"));
        // An empty cell counts as no command and gives null, not an empty text.
        Assert.Null(Localization.GetCommand("B", "ActorID"));
    }

    [Fact]
    public void The_chosen_language_is_saved_and_updates_all_labels()
    {
        var label = new Label { Align = TextAlign.TopLeft };
        var shown = _game.Spawn(new SceneObject("text") { Components = { label, new LocalizeZeltTextUI { key = "A", MaterialId = 1 } } });
        Assert.Equal("Hi, [$1]", label.Text);
        Assert.Equal(Fonts.Heading, label.Style);

        Localization.Instance.SelectLanguage("zh-CN");
        Assert.Equal("A中", label.Text);
        // zh-CN is the second code in its table row. The first code of the row is saved, whichever
        // of them was used to select it.
        Assert.Equal("zh-Hans", Preferences.GetText("Verbanix.SelectedLanguage"));
        Localization.Instance.SelectLanguage("ar");
        // Arabic is marked rtl in the table, so the label's left alignment is mirrored.
        Assert.Equal(TextAlign.TopRight, label.Align);
        // An unknown code changes nothing, so the label stays Arabic.
        Localization.Instance.SelectLanguage("xx");
        Assert.Equal("A-ar", label.Text);

        _game.Restart();
        Assert.Equal("A-ar", Localization.Get("A"));
        Localization.Instance.SelectLanguage(0);
        Assert.Equal("A-ar", label.Text); // the label was destroyed, so it isn't updated
        Assert.False(shown.Alive());
    }

    [Fact]
    public void The_first_language_is_kept_when_the_system_language_changes()
    {
        // English is in the preferences before the restart, so the new system locale no longer
        // counts.
        Assert.Equal("Gold: {$5}", Localization.Get("Gold"));
        _game.Locale = "ar";
        _game.Restart();
        Assert.Equal("Gold: {$5}", Localization.Get("Gold"));
        Assert.Equal("en", Preferences.GetText("Verbanix.SelectedLanguage"));
    }

    /// <summary>Tables may use the usual codes, and also the older ones from which players' settings were saved.</summary>
    [Theory]
    [InlineData("id-ID", "en,id", "id")]
    [InlineData("id-ID", "en,in", "in")]
    [InlineData("pt-BR", "en,pt,pt-BR", "pt-BR")]
    [InlineData("pt-PT", "en,pt-BR", "pt-BR")]
    [InlineData("pt-BR", "en,pt", "pt")]
    [InlineData("zh-CN", "en,zh-CN", "zh-CN")]
    [InlineData("zh-SG", "en,zh-Hans", "zh-Hans")]
    [InlineData("zh-TW", "en,zh-CN", null)]
    [InlineData("nb-NO", "en,nb", "nb")]
    [InlineData("nb-NO", "en,no", "no")]
    [InlineData("fr-CA", "en,es", null)]
    public void The_first_start_uses_the_language_that_fits_the_system_best(string system, string codes, string? best)
    {
        // An exact code wins over the bare language, and another region is accepted if need be, as
        // pt-BR is for pt-PT. Chinese for Taiwan doesn't fall back to zh-CN; the result is then
        // null.
        _game.Locale = system;
        Assert.Equal(best, LanguageDetect.FindBest(codes.Split(',')));
    }

    [Fact]
    public void Placeholders_in_a_text_with_an_unmatched_brace_are_not_replaced()
    {
        Assert.Equal("1 and 2", Localization.GetFormat("Format", 1, 2));
        Localization.Instance.SelectLanguage("zh-Hans");
        // The Chinese text ends in a lone brace, which string.Format would reject with an
        // exception, so the text comes back unformatted.
        Assert.Equal("{0} 和 {", Localization.GetFormat("Format", 1, 2));
    }

    [Fact]
    public void Long_words_get_invisible_spaces_for_line_breaks()
    {
        // The ten letters are split 3, 3 and 4, so no piece is longer than the limit of 4. A limit
        // of 0 turns splitting off.
        Assert.Equal("abc\u200Bdef\u200Bghij", Localization.BreakWithInvisibleSpaces("abcdefghij", 4));
        Assert.Equal("abcdefghij", Localization.BreakWithInvisibleSpaces("abcdefghij", 0));
    }

    /// <summary>
    /// Japanese has an empty text and French has none, so both fall back to English. The
    /// replacement of the full stop applies to the fallback too.
    /// </summary>
    [Theory]
    [InlineData("es", "Hola, Fernhallow")]
    [InlineData("ja", "Hello, Fernhallow")]
    [InlineData("fr", "Hello, Fernhallow")]
    public void Texts_of_the_first_scene_do_not_need_the_text_tables(string system, string shown)
    {
        GameSetup.RegisterContent();
        _game.Locale = system;
        var label = new Label();
        var text = new LocalizationString
        {
            mydata = { new("en", "Hello. {GameName}"), new("ja", ""), new("es", "Hola. {GameName}") },
            replaceStrings = { new(".", ",") },
        };
        _game.Spawn(new SceneObject("words") { Components = { label, text } });
        Assert.Equal(shown, label.Text);
    }
}
