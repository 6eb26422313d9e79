using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow.Bench;

/// <summary>
/// Counts which lines of the village's dialogues a player reads, and how often. The answers in a dialogue count as soon as they are shown.
/// The letterbox and the tortoise's shop are counted separately, because their lines depend on what the player builds and buys.
/// </summary>
internal sealed partial class HeardLines
{
    private const int MostRepeated = 5;

    private static readonly string[] _apart = ["Letters", "Trader"];

    private readonly Dictionary<string, HashSet<int>> _days = [];
    private readonly Dictionary<string, int> _spoken = [];
    private readonly Dictionary<string, int> _answers = [];
    private readonly HashSet<Command> _current = [];

    private int _day;

    internal void BeginDay(int day) => _day = day;

    /// <summary>Counts the lines that have appeared since the last frame.</summary>
    internal void RecordFrame()
    {
        var shown = Block.AllExecuting.Where(static b => IsScene(b.Flowchart.LocalizationId) && b.Current is ZeltSay)
            .Select(static b => (Block: b, Say: (ZeltSay)b.Current!)).ToArray();
        foreach (var (block, say) in shown.Where(s => _current.Add(s.Say)))
        {
            foreach (var key in KeysOf(say.StoryText))
            {
                Add(key);
                _spoken[key] = _spoken.GetValueOrDefault(key) + 1;
            }
            // the answers are shown together with the last line before them
            foreach (var answer in block.Commands.SkipWhile(c => c != say).Skip(1).TakeWhile(static c => c is ZeltMenu).Cast<ZeltMenu>())
            {
                foreach (var key in KeysOf(answer.Text)) Add(key);
            }
        }
        _current.IntersectWith(shown.Select(static s => (Command)s.Say));
    }

    /// <summary>The shown answer that the player has chosen least often. Null if no dialogue asks a question.</summary>
    internal SceneObject? ChooseAnswer()
    {
        if (MenuDialog.ActiveMenuDialog is not { Running: true } menu) return null;
        var answer = menu.ShownOptions.MinBy(o => _answers.GetValueOrDefault(o.Label().Text));
        if (answer != null) _answers[answer.Label().Text] = _answers.GetValueOrDefault(answer.Label().Text) + 1;
        return answer;
    }

    internal IEnumerable<string> Describe()
    {
        var written = SnuvelActivityLoader.FindCurrentSceneActivities().OfType<NCharacterActivityData>()
            .SelectMany(static a => KeysIn(a.flowchartId).Select(k => (Scene: a.flowchartId, Key: k)))
            .ToLookup(static l => _apart.Contains(l.Scene), static l => l.Key);
        var (spoken, repeated) = (_spoken.Values.Sum(), _spoken.Values.Sum(static n => n - 1));
        yield return string.Create(CultureInfo.InvariantCulture,
            $"hears {Heard(written[false])} lines of scenes and tales, and {Heard(written[true])} of the letterbox and the tortoise; "
            + $"{100f * repeated / Math.Max(1, spoken):0} % of {spoken} spoken lines are repeats");
        foreach (var (key, days) in _days.OrderByDescending(static l => l.Value.Count).Take(MostRepeated))
            yield return $"on {days.Count} days: {Localization.Get(key)}";
    }

    private string Heard(IEnumerable<string> keys)
    {
        var all = keys.Distinct().ToArray();
        return $"{all.Count(_days.ContainsKey)} of {all.Length}";
    }

    private void Add(string key)
    {
        if (!_days.TryGetValue(key, out var days)) _days[key] = days = [];
        days.Add(_day);
    }

    private static bool IsScene(string dialogue) => NActivityDatabase.GetActivityByName(dialogue) is NCharacterActivityData;

    private static IEnumerable<string> KeysIn(string dialogue) =>
        Resources.Load<Template>($"{FlowchartFile.Folder}/{dialogue}")!.Get<ZeltFlowchart>()!.Blocks.SelectMany(static b => b.Commands)
            .SelectMany(TextsOf);

    private static IEnumerable<string> TextsOf(Command command) => command switch
    {
        ZeltSay say => KeysOf(say.StoryText),
        ZeltMenu answer => KeysOf(answer.Text),
        _ => [],
    };

    private static IEnumerable<string> KeysOf(string text) => Keys().Matches(text).Select(static m => m.Groups[1].Value);

    [GeneratedRegex(@"{%([^{}%\s]+)}")]
    private static partial Regex Keys();
}
