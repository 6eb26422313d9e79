/*
 * Checks the list of licences that accompanies the published game, and the errors that stop the
 * publishing. Publish builds a small package on disk and notes its file in _published; Write saves
 * these notes as the list that Licences.Write reads, and returns the errors. Packages, list and
 * result share one temporary folder. A test has to publish before it writes, and the notes stay
 * until they are cleared.
 */
using System.Text;
using Fernhallow.Tools;

namespace Fernhallow.Tests;

public sealed class LicencesTests : IDisposable
{
    private const string Mit = "<license type='expression'>MIT</license><authors>Ada</authors>";

    private readonly string _root = Directory.CreateTempSubdirectory("licences-").FullName;
    private readonly List<string> _published = [];

    private string Result => Path.Combine(_root, "Licences.txt");

    public void Dispose() => Directory.Delete(_root, recursive: true);

    /// <summary>Adds a published file from a package.</summary>
    /// <param name="facts">Elements of the package's description, such as its licence.</param>
    /// <param name="texts">Text files in the package.</param>
    private void Publish(string file, string package, string facts, params (string Name, byte[] Text)[] texts)
    {
        // NuGet keeps packages in folders of this form, with the name in lower case.
        var folder = Path.Combine(_root, package.ToLowerInvariant(), "1.0.0");
        Directory.CreateDirectory(folder);
        File.WriteAllText(Path.Combine(folder, package + ".nuspec"),
            $"<package xmlns='any'><metadata><id>{package}</id><version>1.0.0</version>{facts}</metadata></package>");
        foreach (var (name, text) in texts) File.WriteAllBytes(Path.Combine(folder, name), text);
        var source = Path.Combine(folder, Path.GetFileName(file));
        // A .dll gets the bytes of a real assembly, the one that defines Assert, and not just a
        // name that ends like one. For other files any content will do.
        if (file.EndsWith(".dll", StringComparison.Ordinal)) File.Copy(typeof(Assert).Assembly.Location, source, overwrite: true);
        else File.WriteAllText(source, "This may be anything.");
        // The fields are the published name, the source, the package and its version. Files
        // without a package leave the last two empty, as some tests do by hand.
        _published.Add($"{file}|{source}|{package}|1.0.0");
    }

    private IReadOnlyList<string> Write()
    {
        var list = Path.Combine(_root, "published.txt");
        // The first line names the folder with the packages, and one line for each published file
        // follows.
        File.WriteAllLines(list, [_root, .. _published]);
        return Licences.Write(list, Result);
    }

    [Fact]
    public void A_file_without_a_known_licence_stops_the_publishing_with_an_error()
    {
        var notices = ("THIRD-PARTY-NOTICES.TXT", "Whose works these are, and SDL"u8.ToArray());
        // Each expected error is the key to the action that provokes it. They cover a licence that
        // is missing, unknown or only partly known, native libraries and fonts without notices,
        // files without a package that can be found, and packages that no longer match what the
        // tool knows about them.
        foreach (var (error, publish) in new Dictionary<string, Action>
        {
            ["Woods 1.0.0 names no licence"] = () => Publish("Woods.dll", "Woods", "<licenseUrl>https://example.org/terms</licenseUrl>"),
            ["Woods 1.0.0 is under a licence of its own"] =
                () => Publish("Woods.dll", "Woods", "", ("LICENSE", "Whoever gives it away …"u8.ToArray())),
            ["Woods 1.0.0 is under MIT AND Woods-2.0"] = () => Publish("Woods.dll", "Woods", Mit.Replace("MIT", "MIT AND Woods-2.0")),
            ["Woods 1.0.0 doesn't list the third-party works in libwoods.so"] = () => Publish("libwoods.so", "Woods", Mit),
            ["Woods 1.0.0 doesn't list the third-party works in Woods.ttf"] = () => Publish("content/fonts/Woods.ttf", "Woods", Mit),
            ["Woods.dll belongs to no package"] = () => _published.Add($"Woods.dll|{Path.GetTempPath()}Woods.dll||"),
            ["Woods.dll: the package Woods/2.0.0 is in none"] = () => _published.Add("Woods.dll|Woods.dll|Woods|2.0.0"),
            // Facts about a package that are written down in the tool only count as long as the package's own description stays the same.
            ["Tmds.DBus.Protocol 1.0.0 has another licence or other notices"] =
                () => Publish("Tmds.DBus.Protocol.dll", "Tmds.DBus.Protocol", Mit.Replace("MIT", "Zlib")),
            ["ppy.SDL3-CS 1.0.0 has another licence or other notices"] = () => Publish("libSDL3.dylib", "ppy.SDL3-CS", Mit, notices),
            ["libSkiaSharp.so of SkiaSharp.NativeAssets.Linux 1.0.0 no longer contains Wuffs"] =
                () => Publish("libSkiaSharp.so", "SkiaSharp.NativeAssets.Linux", Mit, ("NOTICES.txt", "Whose works these are"u8.ToArray())),
            ["Tmds.DBus.Protocol.dll of Tmds.DBus.Protocol 1.0.0 no longer contains Nerdbank.Streams"] =
                () => Publish("Tmds.DBus.Protocol.dll", "Tmds.DBus.Protocol", Mit),
        })
        {
            publish();
            Assert.Contains(error, Write()[0], StringComparison.Ordinal);
            // An error must also prevent the result, so that no incomplete list gets published.
            Assert.False(File.Exists(Result), error);
            // Only the notes are cleared. The folders stay, and a later case with the same package
            // overwrites its description.
            _published.Clear();
        }
    }

    [Fact]
    public void All_authors_are_listed_with_their_licence_and_each_licence_text_appears_once()
    {
        // Takes the licence text from the tool's own resources, so that the copies in the packages
        // below match it exactly.
        using var read = new StreamReader(typeof(Licences).Assembly.GetManifestResourceStream("Blessing")!);
        var own = read.ReadToEnd();
        // Has to be the first package, because the entry for Oak.json is derived from
        // _published[0] below.
        Publish("Oak.dll", "Oak", Mit + "<copyright>© Oak &amp; Sons</copyright>");
        Publish("libbirch.so", "Birch", "<license type='file'>COPYING</license>",
            ("COPYING", Encoding.UTF8.GetBytes(own)), ("ThirdPartyNotices.txt", Encoding.Latin1.GetBytes("Moss © Moe")));
        // The same text as in Birch, but in UTF-16 and with other line ends. It must still be
        // recognised, or it would appear twice.
        Publish("Alder.dll", "Alder", "",
            ("Licence.md", [.. Encoding.Unicode.Preamble, .. Encoding.Unicode.GetBytes(own.Replace("\n", "\r\n"))]));
        Publish("Elm.dll", "Elm", Mit + "<copyright>Licensed under MIT</copyright>");
        Publish("runtime.dll", "Microsoft.NETCore.App.Runtime.any", Mit, ("Notice.txt", "Reed by Rue"u8.ToArray()));
        // None of these files names a package. The program file is listed with the runtime, and
        // Oak.json with Oak, whose folder it comes from. The game's own library and texts must
        // cause no error.
        _published.AddRange(
            ["Fernhallow.exe|obj/apphost.exe||", "Fernhallow.Game.dll|obj/Fernhallow.Game.dll||", "content/texts/a.csv|a.csv||",
            _published[0].Replace("Oak.dll", "Oak.json").Replace("Oak|1.0.0", "|")]);
        Assert.Empty(Write());
        var text = File.ReadAllText(Result);

        string[] order =
        [
            "Alder 1.0.0", "Birch 1.0.0", "Elm 1.0.0", "Copyright Ada", "in Fernhallow.exe, runtime.dll", "Oak 1.0.0", "© Oak & Sons",
            "in Oak.dll, Oak.json", "May you do good and not evil.", "Moss © Moe", "Copyright Ada", "© Oak & Sons",
            "Permission is hereby granted", "Reed by Rue",
        ];
        var at = 0;
        // Each search starts where the last words were found, so the words must occur in this
        // order: first the packages by name, then the texts of the licences and notices.
        foreach (var words in order) Assert.True((at = text.IndexOf(words, at, StringComparison.Ordinal)) >= 0, words);
        foreach (var once in (string[])["May you do good and not evil.", "Permission is hereby granted"])
            Assert.Equal(2, text.Split(once).Length);
        Assert.DoesNotContain("Fernhallow.Game", text, StringComparison.Ordinal);
        // Once all pairs of \r\n are removed, any \n left over would be a line that ends
        // differently.
        Assert.DoesNotContain("\n", text.Replace("\r\n", ""), StringComparison.Ordinal);

        _published.Reverse(); // another machine may list the files in another order
        Write();
        Assert.Equal(text, File.ReadAllText(Result));
    }
}
