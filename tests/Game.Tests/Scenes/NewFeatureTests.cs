/*
 * Copies the game's variable tables into a temporary folder, so that a test can add or remove rows
 * without changing the shared content. Both tests edit this copy and then restart the game with
 * Install, which registers the changed folder and the guestbook on top of the usual setup. Dispose
 * takes the guestbook out and restores the normal registration before it deletes the folder.
 */
namespace Fernhallow.Tests;

/// <summary>Tests that a feature can be added with its own files only.</summary>
public sealed class NewFeatureTests : VillageGame
{
    private readonly string _variables = Directory.CreateTempSubdirectory().FullName;

    public NewFeatureTests()
    {
        foreach (var list in Directory.GetFiles(Path.Combine(GameContent.Folder, "save-variables")))
            File.Copy(list, Path.Combine(_variables, Path.GetFileName(list)));
    }

    public override void Dispose()
    {
        Guestbook.Unregister();
        GameSetup.Register();
        Directory.Delete(_variables, recursive: true);
        base.Dispose();
    }

    [Fact]
    public void A_new_window_gets_its_own_button_and_pool_and_saved_record()
    {
        File.WriteAllText(Path.Combine(_variables, "tests.csv"),
            $"id,collection,name,type,default,description\n{Guestbook.VisitsId},Tests,Visits,Null,,\n");
        Restart(before: Install);
        Assert.Equal(["Visit 1"], Open());
        Menu.GoBack();
        Game.Run(1);
        Assert.Equal(["Visit 1", "Visit 2"], Open());

        Restart(before: Install); // the feature is registered again, but nothing must exist twice
        Assert.Equal(["Visit 1", "Visit 2", "Visit 3"], Open());
    }

    [Fact]
    public void The_name_of_a_neighbour_is_saved_even_if_the_tables_have_no_variable_for_it()
    {
        var names = Path.Combine(_variables, "stories.csv");
        // Drops the row of Scout, so the new name has no declared variable to be stored in.
        File.WriteAllLines(names, File.ReadAllLines(names).Where(static l => !l.Contains(",Names,Scout,", StringComparison.Ordinal)));
        Restart(before: Install);
        Assert.Equal("Scout", SpeakerNames.Of("Scout"));
        CharactersManager.Instance!.OnNameChange(new ForestCharacter("character.scout", "Fern", ""));
        Restart(before: Install);
        Assert.Equal("Fern", SpeakerNames.Of("Scout"));
    }

    private void Install()
    {
        SetUp();
        VariableTable.Register(_variables);
        Guestbook.Register();
    }

    private IEnumerable<string> Open()
    {
        // A second registration that created another guestbook would fail here.
        Assert.Single(Scenes.FindAll<Guestbook>());
        Scenes.Find(Guestbook.Id)!.Button().Click();
        Game.Run(0.5f);
        Assert.True(Menu.IsWindowShowing(Guestbook.Id));
        // The query is lazy: the texts are read when the caller's assertion enumerates it, before
        // the game runs on.
        return Scenes.Find<Guestbook>()!.Rows.GetBelow<Label>().Select(static l => l.Text);
    }
}
