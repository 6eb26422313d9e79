/*
 * Walks every flowchart together with its child flowcharts and yields an error for each broken
 * command, missing block, unreachable block or untranslatable text. During this walk it gathers
 * the text keys that commands use, and only afterwards compares them with the text tables in both
 * directions. Those last two checks therefore have to stay behind the loop.
 */
using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>Checks every dialogue: its commands must be complete, its texts must exist, and each of its blocks must be reachable.</summary>
public sealed partial class Dialogues : IContentCheck
{
    /// <summary>Blocks that the game starts by name.</summary>
    private static readonly string[] _entries = ["Init", "Delay", "Tired Character"];

    public IEnumerable<string> FindErrors()
    {
        var used = new Dictionary<string, string>(StringComparer.Ordinal); // texts with the place of their first use
        foreach (var flowchart in FlowchartAssetRecord.GetFlowcharts()
            .SelectMany(static f => (IEnumerable<Flowchart>)[f, .. f.ChildFlowcharts]))
        {
            // A child flowchart is reported under the file of its parent.
            var file = (flowchart.parentFlowchart ?? flowchart).Owner.Name + ".json";
            if (flowchart.FindBlock("Init") == null) yield return $"{file}: there is no block \"Init\"";
            foreach (var command in flowchart.Blocks.SelectMany(static b => b.Commands))
            {
                if (command.Summary.StartsWith("Error: ", StringComparison.Ordinal)
                    || command.Summary.Contains("(Invalid ", StringComparison.Ordinal))
                    yield return $"{file}({command.Line}): {command.Summary}";
                var needed = command switch
                {
                    SendEvent => FlowchartEventHandler.Key,
                    SnuvelSay_UsingVariables => SnuvelSay_UsingVariables.Characters,
                    _ => null,
                };
                // Some commands work only through a variable with a fixed key, so the flowchart
                // itself has to declare it.
                if (needed != null && !flowchart.Variables.Exists(v => v?.Key == needed))
                    yield return $"{file}({command.Line}): there is no variable \"{needed}\" for it";
                if (command.ButtonColor == Color.Hex("#FF0000")) yield return $"{file}({command.Line}): a text is missing";
                foreach (var target in command.TargetBlocks.Where(t => flowchart.FindBlock(t) == null))
                    yield return $"{file}({command.Line}): there is no block \"{target}\"";
                // Letters left over once the keys are removed are literal text: "{%TALK_A}!"
                // leaves "!" and passes, while "Hi {%TALK_A}" leaves "Hi " and is reported.
                if (Texts(command).Any(static t => Keys().Replace(t, "").Any(char.IsLetter)))
                    yield return $"{file}({command.Line}): this text can't be translated; move it to content/texts";
                // TryAdd keeps the first place of a key, so a missing text is reported once,
                // however many commands use it.
                foreach (var key in Texts(command).SelectMany(static t => Keys().Matches(t)).Select(static m => m.Groups[1].Value))
                    used.TryAdd(key, $"{file}({command.Line})");
            }
            // OfType drops the nulls for entry blocks that this flowchart lacks.
            var reached = _entries.Select(flowchart.FindBlock).OfType<Block>().ToHashSet();
            for (var count = 0; count != reached.Count;)
            {
                count = reached.Count;
                // Each pass adds the blocks one step further on, until a pass adds none. ToArray
                // finishes reading the set before UnionWith changes it.
                reached.UnionWith(reached.SelectMany(static b => b.Commands).SelectMany(static c => c.ConnectedBlocks).ToArray());
            }
            foreach (var block in flowchart.Blocks.Where(b => !reached.Contains(b)))
                yield return $"{file}: nothing leads to the block \"{block.Name}\"";
        }
        foreach (var row in TextRows.All)
        {
            if (row.Text("Key") is var key && key.StartsWith("TALK_", StringComparison.Ordinal) && !used.ContainsKey(key))
                yield return $"{row.SourceLocation}: no dialogue uses the text \"{key}\"";
        }
        foreach (var (text, place) in used.Where(static u => !Localization.KeyExist(u.Key)))
            yield return $"{place}: there is no text \"{text}\"";
    }

    /// <summary>
    /// A command type without an arm here yields no texts, so its keys are not checked and count as
    /// unused.
    /// </summary>
    private static IEnumerable<string> Texts(Command command) => command switch
    {
        ZeltSay say => [say.StoryText],
        ZeltMenu menu => [menu.Text, menu.MenuTitle],
        ZeltStoreMenu store =>
            [store.MenuTitle, .. store.ItemIds.Concat(store.ServicesIds).Concat(store.GenericOptions).Select(static o => o.Text)],
        _ => [],
    };

    /// <summary>
    /// Group 1 is the bare key: "{%TALK_A}" gives "TALK_A".
    /// </summary>
    [GeneratedRegex(@"{%([^{}%\s]+)}")]
    private static partial Regex Keys();
}
