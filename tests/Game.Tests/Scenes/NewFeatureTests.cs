namespace Fernhallow.Tests;

/// <summary>A feature is added by its own files and its own content alone.</summary>
public sealed class NewFeatureTests : VillageGame
{
    private readonly string _variables = Directory.CreateTempSubdirectory().FullName;

    [Fact]
    public void A_window_comes_with_its_button_its_pool_and_its_saved_record()
    {
        foreach (var list in Directory.GetFiles(Path.Combine(GameContent.Folder, "save-variables")))
            File.Copy(list, Path.Combine(_variables, Path.GetFileName(list)));
        File.WriteAllText(Path.Combine(_variables, "guests.csv"),
            $"id,collection,name,type,default,description\n{Guestbook.VisitsId},Guests,Visits,Null,,\n");
        try
        {
            Restart(before: Install);
            Assert.Equal(["Visit 1"], Open());
            Menu.GoBack();
            Game.Run(1);
            Assert.Equal(["Visit 1", "Visit 2"], Open());

            Restart(before: Install); // it is made known once more, and there is still one of everything
            Assert.Equal(["Visit 1", "Visit 2", "Visit 3"], Open());
        }
        finally
        {
            Guestbook.Forget();
            GameSetup.Register();
            Directory.Delete(_variables, recursive: true);
        }
    }

    private void Install()
    {
        GameSetup.Register();
        VariableTable.Register(_variables);
        Guestbook.Register();
    }

    private IEnumerable<string> Open()
    {
        Assert.Single(Scenes.FindAll<Guestbook>());
        Scenes.Find("Guests")!.Button().Click();
        Game.Run(0.5f);
        Assert.True(Menu.IsWindowShowing(Guestbook.Id));
        return Scenes.Find<Guestbook>()!.Rows.GetBelow<Label>().Select(static l => l.Text);
    }
}
