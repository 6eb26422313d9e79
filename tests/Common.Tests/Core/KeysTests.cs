/*
 * Checks the registry of keys in VarCheckerData, the source generated from it, and the local file
 * that overrides keys. A registry holds namespaces and classes in lists that belong together by
 * index, and each class does the same with its variables and values. Edits must therefore keep the
 * paired lists equally long and in the same order.
 */
namespace Fernhallow.Tests;

public class KeysTests
{
    /// <summary>
    /// Five levels above the folder that the tests run in.
    /// </summary>
    private static readonly string _root = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../../.."));

    [Fact]
    public void The_generated_key_classes_match_the_registry()
    {
        using var game = new HeadlessGame();
        GameSetup.RegisterContent();
        var file = Path.Combine(_root, "src/Common/Core/Keys/KeysFile.generated.cs");
        var wanted = string.Join('\n', VarCheckerData.Instance!.GenerateVarsFile()) + "\n";
        var made = Path.Combine(Path.GetTempPath(), Path.GetFileName(file));
        var isThere = File.ReadAllText(file).ReplaceLineEndings("\n") == wanted; // an editor may have changed the line endings
        // The expected text is written to the temporary folder, so that the message can name a
        // file ready to be copied.
        if (!isThere) File.WriteAllText(made, wanted);
        Assert.True(isThere, $"VarCheckerData.json has changed. Copy {made} over {file}.");
        Assert.Equal("Fernhallow", RuziDudaredov.KeysFile.ProjectName);
        Assert.All(VarCheckerData.Instance.Class, static c => Assert.Equal(c.Variable.Count, c.Value.Count));
    }

    [Fact]
    public void An_update_adds_missing_keys_to_the_registry_and_keeps_existing_ones()
    {
        var own = new VarCheckerData();
        own.Class[1].RemoveVariable("IDGame");
        own.Class[1].AddVariable("Mine", "1");
        // Adding a name again keeps the first value, which is why "1" is expected below.
        own.Class[1].AddVariable("Mine", "2");
        own.Class[1].Value[0] = "Other";
        // The class and its namespace are removed together, as both have index 2.
        own.Class.RemoveAt(2);
        own.Namespace.Remove("Firebase");
        // Changes own in place and returns it as JSON: missing entries come from the defaults,
        // while the changed value "Other" stays.
        var json = new VarCheckerData().UpdateJSON(own);
        Assert.Equal(["", "RuziDudaredov", "Firebase", "AdjustKeys"], own.Namespace);
        Assert.Equal(["IDGame", "Mine"], own.Class[1].Variable[10..]);
        Assert.Equal(("Other", "0", "1"),
            (own.GetStativVar("RuziDudaredov", "ProjectName"),
                own.GetStativVar("RuziDudaredov", "IDGame"), own.GetStativVar("RuziDudaredov", "Mine")));
        Assert.StartsWith("""{"Class":[{"Variable":["RateURL_IOS","RateURL_Android"]""", json);
        Assert.True(own.IsSystemVar("Firebase", "FirebaseURL"));
        Assert.False(own.IsSystemVar("RuziDudaredov", "Mine"));
        Assert.Equal("RuziDudaredov", own.DefaultValue(1, 0));
        // Index 11 is "Mine", which the defaults don't know.
        Assert.Null(own.DefaultValue(1, 11));
    }

    [Fact]
    public void Quotes_and_backslashes_in_a_key_are_escaped_in_the_generated_code()
    {
        // The value contains a quote, a backslash and a line break. Each must be escaped, or it
        // would end the string literal or break its line.
        var keys = new VarCheckerData { Namespace = [""], Class = [new VarCheckerDataMember(["Url"], ["a\"; Evil(); //\\\n"])] };
        Assert.Equal("\tpublic static string Url = \"a\\\"; Evil(); //\\\\\\n\";", keys.GenerateVarsFile()[3]);
    }

    [Fact]
    public void Secret_keys_are_read_from_a_local_file()
    {
        using var game = new HeadlessGame();
        var folder = Directory.CreateTempSubdirectory("keys").FullName;
        // The key is static and outlives this test, so its value is put back below.
        var before = Firebase.KeysFile.FirebaseURL;
        File.WriteAllText(
            Path.Combine(folder, LocalKeys.FileName), """{"Firebase":{"FirebaseURL":"https://real.example","Typo":"secret"}}""");
        LocalKeys.Apply(folder);
        Assert.Equal("https://real.example", Firebase.KeysFile.FirebaseURL);
        Firebase.KeysFile.FirebaseURL = before;
        game.Expect("there is no key Firebase.Typo");
        // A misspelt key is reported by its name, but its value must not get into the log.
        Assert.DoesNotContain(game.Lines, static l => l.Text.Contains("secret"));
        Directory.Delete(folder, recursive: true);
    }
}
