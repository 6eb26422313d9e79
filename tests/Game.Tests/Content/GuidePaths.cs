/*
 * Picks the paths in backticks out of the readme and the guides in docs, line by line, and reports
 * those that exist under none of a few base folders.
 */
using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>
/// Checks that the files and folders named in the documentation exist. Names of drawings and keys are only examples there.
/// </summary>
public sealed partial class GuidePaths : IContentCheck
{
    public IEnumerable<string> FindErrors()
    {
        var root = SourceFiles.Root;
        string[] places = [root, Path.Combine(root, "src/Common"), Path.Combine(root, "src/Gameplay"), Path.Combine(root, "src/Game"),
            Path.Combine(root, "content/data")];
        foreach (var guide in (string[])[Path.Combine(root, "README.md"), .. Directory.GetFiles(Path.Combine(root, "docs"), "*.md")])
        {
            foreach (var (at, line) in File.ReadAllLines(guide).Index())
            {
                foreach (var path in Named().Matches(line).Select(static m => m.Groups[1].Value))
                {
                    // Guides may shorten a path to start below one of these folders, and may leave
                    // out the extension of a .json file.
                    if (!places.Any(p => Path.Exists(Path.Combine(p, path)) || File.Exists(Path.Combine(p, path + ".json"))))
                        yield return $"{guide}({at + 1}): {path} is not there";
                }
            }
        }
    }

    /// <summary>
    /// A path needs a slash and a known or capitalized first folder; those starting with
    /// content/art or content/keys are skipped.
    /// </summary>
    [GeneratedRegex(@"`((?:src|tests|tools|bench|content(?!/art|/keys)|[A-Z]\w+)/[\w./-]+)`")]
    private static partial Regex Named();
}
