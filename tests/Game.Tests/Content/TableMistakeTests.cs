/*
 * Puts mistakes into tables and checks how the game and the content checks react. Each test
 * changes the tables through AddedLines, which is disposed when the test ends. Two tests register
 * correct content first and then run Columns or SavedIds on the changed tables. The last one makes
 * its changes before registration, so that the game itself has to start with them.
 */
using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>Tests that typical mistakes in tables are reported with their place, and that the game still starts.</summary>
public sealed class TableMistakeTests
{
    /// <summary>
    /// Each case has a table, a regular expression for the correct text, its replacement and the
    /// beginning of the expected message. "$1" in a replacement keeps the captured number, so only
    /// the currency changes in the first case.
    /// </summary>
    [Theory]
    [InlineData("area-prices", "Area_01,([0-9]+),Coins", "Area_01,$1,Coin", "currency: \"Coin\" is none of Coins, Gems")]
    [InlineData("area-prices", "Area_01,[0-9]+", "Area_01,-300", "cost: \"-300\" is not within 0..99999")]
    [InlineData("buildings", "character.moss,", "character.mos,", "character: characters has no \"character.mos\"")]
    [InlineData("buildings", "SuitcaseCanvas", "", "window: it is empty, but \"UI\" needs a value here")]
    [InlineData("clothes", "stripes,1,", "stripes,2,", "index: the number after 0 must be 1")]
    [InlineData("clothes", "knit,2", "leaf,2", "id: \"leaf\" is there already")]
    [InlineData("resources", "wood,icon", "wod,icon", "id: there is no text \"RESOURCE_WOD\"")]
    [InlineData("wardrobe-stores", "shorts denim", "shorts denin", "first: \"denin\" is none of")]
    [InlineData("secret-words", "croac", "", "spanish: it is empty")]
    [InlineData("star-signs", "^key:saved", "key:svaed", "\"svaed\" is not a column type")]
    [InlineData("levels", ",exp,", ",exps,", "the code never reads the column \"exps\"")]
    [InlineData("levels", "1..99999", "1..9999O", "\"1..9999O\" is not a column type")]
    public void A_mistake_in_a_table_is_reported_with_its_line_and_column(string table, string original, string mistake,
        string expectedError)
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        // Without mistakes there must be no error, otherwise the message found below could have
        // another cause.
        Assert.Empty(new Columns().FindErrors());
        using var tables = new AddedLines();
        var text = File.ReadAllText(Path.Combine(TableFile.Folder, table + ".csv"));
        var line = text[..Regex.Match(text, original).Index].Count(static c => c == '\n') + 1;
        tables.Change(table, original, mistake);
        Assert.Contains(new Columns().FindErrors(), f => f.Contains($"{table}.csv({line}): {expectedError}", StringComparison.Ordinal));
    }

    [Fact]
    public void Renaming_a_saved_id_is_an_error_but_adding_a_new_id_is_allowed()
    {
        using var game = new HeadlessGame();
        GameSetup.Register();
        using var tables = new AddedLines("clothes: cape,14,Rare,300,Coins,clothes-shirt-knit,");
        Assert.Empty(new SavedIds().FindErrors());
        // With (?m), the pattern matches only where a line begins, so it renames the id and not a
        // mention of "stripes" in another column.
        tables.Change("clothes", "(?m)^stripes,", "stripse,");
        // Single also proves that the added "cape" still causes no error.
        Assert.Contains("clothes.csv(4): \"stripes\" is missing", Assert.Single(new SavedIds().FindErrors()));
    }

    [Fact]
    public void The_game_starts_although_tables_contain_mistakes()
    {
        using var tables = new AddedLines();
        using var game = new HeadlessGame();
        foreach (var (table, original, mistake) in ((string, string, string)[])[
            ("daily-tasks", "daily.work,Work", "daily.work,Wrok"), ("wardrobe-boxes", "box-coins,Rare", "box-coins,Rrae"),
            ("hair-colors", "#F0C368", "#F0C3"), ("characters", "Voice_Bright,c5", "Voice_Bright,z5"), ("star-quiz", ",KITE,", ",KITTE,"),
            ("resources", "mushroom,icon", "wood,icon"), ("pants", "shorts,1", "stripes,1")])
            tables.Change(table, original, mistake);
        // The expected messages are given to the game before Register, where the changed tables
        // come into use.
        foreach (var expectedError in (string[])["\"Wrok\"", "\"Rrae\"", "\"#F0C3\"", "\"z5\"", "\"wood\" is there already",
            "another piece is called \"stripes\""]) game.Expect(expectedError);
        GameSetup.Register();
        Preferences.Set("PlayerAge", 30);
        Preferences.Set("HasShownGDPR", 1);
        game.Restart();
        // The scene is compared first, so the manager is asked only once the main scene is active.
        game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
        // A loaded scene alone could still be empty; placed buildings show that the village was
        // set up despite the mistakes.
        Assert.NotEmpty(Scenes.Find<MainSceneController>()!.PlacedBuildings);
    }
}
