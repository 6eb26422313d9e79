/*
 * Builds the text file of makers and licences from the list of published files, or returns errors
 * and leaves the file alone. Write takes the packages from PackageReader.Read, picks the
 * BundledWork entries that apply to each, and passes both to FindErrors and then to Describe.
 * Describe registers licence texts in one shared LicenceTexts and cites their numbers, so the
 * texts can only be printed after the last package is described.
 */
using System.Reflection.PortableExecutable;
using System.Text;

namespace Fernhallow.Tools;

/// <summary>
/// Writes the file that tells players who made the libraries and fonts of the game. Most licences ask for such a file with each copy.
/// </summary>
public static class Licences
{
    private const string Table = "tools/Notary/BundledWork.cs";

    /// <returns>Errors for which the game must not be published. The file is only written if there are none.</returns>
    public static IReadOnlyList<string> Write(string published, string licences)
    {
        var errors = new List<string>();
        var (makers, texts) = (new StringBuilder(), new LicenceTexts());
        foreach (var package in PackageReader.Read(published, errors))
        {
            // An entry needs a matching file as well as a matching package: if only SDL3.dll is
            // published, "*SDL3.*" applies, but the entries for libSDL3.so don't.
            var within = BundledWork.All.Where(w => w.IsOf(package.Id) && package.Files.Exists(f => w.IsIn(f.Name))).ToList();
            errors.AddRange(FindErrors(package, within));
            // After an error the text is thrown away, so nothing more is described, but the loop
            // goes on to report the errors of the other packages too.
            if (errors.Count == 0) makers.Append(Describe(package, within, texts)).Append("\n\n");
        }
        if (errors.Count > 0) return errors;
        var file = $"""
            Fernhallow is made with the work of many others. This file names who made what lies beside the game,
            and under which licence. The texts of the licences follow below.

            Fernhallow está hecho con el trabajo de muchas otras personas. Aquí consta quién hizo lo que acompaña al
            juego, y con qué licencia. Más abajo están los textos de las licencias, en su idioma original.


            {makers}
            {texts}
            """;
        File.WriteAllText(licences, file.ReplaceLineEndings("\r\n"), Encoding.UTF8);
        return errors;
    }

    private static IEnumerable<string> FindErrors(Package package, List<BundledWork> within)
    {
        // A package without a licence name passes if all its texts are known, and also if it has
        // none, which the next check deals with. For an expression, one known choice is enough:
        // "Apache-2.0 OR MIT" passes if only MIT is known.
        var unread = package.Licence == "" ? package.Texts.Any(static t => !LicenceTexts.IsKnownText(t))
            : LicenceTexts.FindCommonLicences(package.Licence).Count == 0;
        if (unread)
        {
            yield return $"{package.Name} is under {(package.Licence == "" ? "a licence of its own" : package.Licence)}. "
                + "Check whether the game may be published with it, and then add its text to tools/Notary/texts.";
        }
        // Without a name and a text, a package is accepted only if entries of the table cover all
        // its files.
        if (package.Licence == "" && package.Texts.Count == 0 && !package.Files.All(f => within.Exists(w => w.IsIn(f.Name))))
            yield return $"{package.Name} names no licence. Find out its licence and add it to {Table}, or use another package.";
        foreach (var work in within)
        {
            if (package.Licence != work.Stated || package.Notices.Any(n => n.Contains(work.Work, StringComparison.OrdinalIgnoreCase)))
                yield return $"{package.Name} has another licence or other notices than before. Check {work.Work} in {Table}.";
            foreach (var file in package.Files.Where(f => work.IsIn(f.Name) && !work.HasTraceIn(File.ReadAllBytes(f.Source))))
                yield return $"{file.Name} of {package.Name} no longer contains {work.Work}, or another version. Check {Table}.";
        }
        // Notices are taken as the package's own list of other works, so only packages without
        // notices are searched for unlisted ones.
        if (package.Notices.Count > 0) yield break;
        foreach (var file in package.Files.Where(f => MayContainOtherWorks(f) && !within.Exists(w => w.IsIn(f.Name))))
            yield return $"{package.Name} doesn't list the third-party works in {file.Name}. Find out, and add them to {Table}.";
    }

    /// <summary>
    /// Whether a file may contain works by others that its package doesn't name. This is usual for fonts, and for libraries that aren't
    /// written in C#.
    /// </summary>
    private static bool MayContainOtherWorks(PublishedFile file)
    {
        if (Path.GetExtension(file.Name) != ".dll") return PackageReader.IsThirdParty(file.Name);
        // The name can't tell a .NET library from a native one, but only the former has metadata.
        using var library = new PEReader(File.OpenRead(file.Source));
        return !library.HasMetadata;
    }

    private static string Describe(Package package, List<BundledWork> within, LicenceTexts texts)
    {
        var name = package.Licence == "" ? "its own licence" : package.Licence;
        var details = new List<string> { package.Holder };
        // The package's own texts come first. The common text is used only if there are none, and
        // then the holder is listed above it. With neither, the licences come from the entries in
        // within.
        if (package.Texts.Count > 0) details.Add(
            $"{name}, {string.Join(" and ", package.Texts.Select(t => texts.Add(name, t, package.Name)))}");
        else if (package.Licence != "") details.Add(texts.AddCommon(package.Licence, package.Name, package.Holder));
        details.AddRange(within.Select(w => $"with {w.Work}: {w.Holder}; {texts.AddCommon(w.Licence, w.Work, w.Holder)}"));
        details.AddRange(package.Notices.Select(n => $"with works of others: {texts.Add("works of others", n, package.Name)}"));
        details.Add("in " + string.Join(", ", package.Files.Select(static f => f.Name).Order(StringComparer.OrdinalIgnoreCase)));
        return string.Join('\n', [package.Name, .. details.Select(static t => Lines.Wrap(t, "    "))]);
    }
}
