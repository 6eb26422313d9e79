/*
 * Tests the check that logs which characters a font lacks. The test writes its own language list
 * and text table to a temporary folder, registers them, and gives the same loaded font to three
 * slots of CheckSdfFont. One step of the game then produces one log line per slot.
 */
namespace Fernhallow.Tests;

public sealed class FontCheckTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("texts").FullName;
    private readonly HeadlessGame _game = new();

    public void Dispose()
    {
        // Registers the usual presentation again, because the test has registered tables from the
        // folder that is deleted below.
        PresentationSetup.Register();
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Each_character_that_is_missing_in_a_font_is_logged_once()
    {
        const string font = "Assets/Resources/Fonts/OpenSans/OpenSans.asset";
        File.WriteAllLines(Path.Combine(_folder, "_languages.csv"),
        [
            "languageCode,languageHeader,languageEnName,languageOrig,languageDirection,fontTTF,fontSdf",
            $"en,English,English,English,ltr,{font},{font}",
            $"ru,Russian,Russian,Русский,ltr,{font},{font}",
            $"ja,Japanese,Japanese,日本語,ltr,{font},{font}",
        ]);
        File.WriteAllLines(Path.Combine(_folder, "a.csv"), ["Key,English,Russian,Japanese", "Wood,Wood,Лес,森の森", "Day,Día,День,日"]);
        PresentationSetup.Register();
        TextTables.Register(_folder);
        var loadedFont = Localization.Instance.FallbackSdfFont!;
        _game.Spawn(new SceneObject("check").With(new CheckSdfFont { fontORG = loadedFont, fontRU = loadedFont, fontJP = loadedFont }));
        _game.Step();
        // 森 occurs twice in the table but is reported once, in order of first appearance. The font
        // has í and the Cyrillic letters, so those lines stay empty.
        Assert.Equal(["China: ", "Japan: 森の日", "Korean: ", "Original: ", "Russian: ", "Thai: ", "Vietnamese: "],
            _game.Lines.Select(static l => l.Text).Where(static t => t.Contains(": ", StringComparison.Ordinal)));
    }
}
