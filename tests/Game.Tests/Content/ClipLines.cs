using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>
/// Checks that code or content plays every state of an animation, and that all parts moved by it exist. The animator silently ignores
/// unknown parts.
/// </summary>
public sealed partial class ClipLines : IContentCheck
{
    private readonly HashSet<string> _parts = [.. CodeText.AllTexts()
        .Concat(new AtlasSource(Path.Combine(GameContent.Folder, "art")).List("", typeof(Sprite)).Select(static n => n.Split("--")[0]))
        .SelectMany(static n => n.Split('/'))];

    private readonly HashSet<string> _usedNames = [.. CodeText.AllTexts(), .. ((string[])["tables", "dialogues"])
        .SelectMany(static f => Directory.EnumerateFiles(Path.Combine(GameContent.Folder, f), "*", SearchOption.AllDirectories))
        .SelectMany(static f => Word().Matches(File.ReadAllText(f)).Select(static m => m.Value))];

    /// <summary>Words with which a line can begin. All other lines begin with the path of the part that they move.</summary>
    private static readonly string[] _keywords = ["like", "call", "layer", "trigger", "bool", "default", "."];

    public IEnumerable<string> FindErrors()
    {
        var states = Resources.LoadAll<AnimationMachine>("Animations").SelectMany(static m => m.States)
            .Select(static s => s.Name).ToHashSet();
        foreach (var use in CodeText.All.Where(static u => u is { Type: nameof(Animator), Member: nameof(Animator.Play) }))
        {
            if (!states.Contains(use.Text)) yield return $"{use.Place}: there is no clip \"{use.Text}\"";
        }
        foreach (var file in Directory.GetFiles(Path.Combine(GameContent.Folder, "animations")))
        {
            string[][] lines = [.. File.ReadAllLines(file).Select(static l => l.Split(' ', StringSplitOptions.RemoveEmptyEntries))];
            var referenced = lines.Where(static l => l.Length > 1).SelectMany(static l => l[0] == "state" ? l.Skip(2) : l.Skip(1))
                .ToHashSet();
            var isFirst = true; // the first state plays by itself
            foreach (var (at, words) in lines.Index().Where(static l => l.Item.Length > 1 && !l.Item[0].StartsWith('#')))
            {
                var place = $"{SourceFile.Of(file)}({at + 1})";
                if (words[0] == "state")
                {
                    if (!isFirst && !referenced.Contains(words[1])
                        && !IsPlayed(words[1])) yield return $"{place}: the clip \"{words[1]}\" is never played";
                    isFirst = false;
                }
                else if (words[0] == "call" && !_usedNames.Contains(words[2])) yield return $"{place}: no code handles \"{words[2]}\"";
                else if (!_keywords.Contains(words[0]) && words[0].Split('/').FirstOrDefault(p => !_parts.Contains(p)) is { } part)
                    yield return $"{place}: there is no part \"{part}\"";
            }
        }
    }

    /// <summary>
    /// Whether the code or the content plays a state. It may use a shorter name: "Chop" plays "char_action_Chop1", and "Picnic" plays
    /// "Picnic_Tap".
    /// </summary>
    private bool IsPlayed(string state) =>
        _usedNames.Contains(state) || _usedNames.Contains(Ending().Replace(state.Replace("char_action_", ""), ""));

    [GeneratedRegex(@"(\d|_Tap)$")]
    private static partial Regex Ending();

    [GeneratedRegex(@"[\w-]+")]
    private static partial Regex Word();
}
