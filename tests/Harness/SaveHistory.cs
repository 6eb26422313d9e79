namespace Fernhallow.Tests;

/// <summary>
/// Remembers when each saved value was replaced. What the next start finds must be the last one or, after a kill, one that the save had
/// no time to replace.
/// </summary>
internal sealed class SaveHistory
{
    /// <summary>In played seconds: the longest that a save may wait, and a moment for the disk.</summary>
    private const float MaxUnsavedSeconds = 12;

    private readonly Dictionary<string, string?> _last = [];
    private readonly Dictionary<(string Variable, string Value), float> _replaced = [];
    // each game has its own, with the same facts
    private readonly HashSet<VariableBase> _subscribed = new(ReferenceEqualityComparer.Instance);
    private float _played;
    private bool _isPlaying;

    /// <param name="played">Seconds since the last look; none before the game ends.</param>
    internal void Update(float played)
    {
        _played += played;
        _isPlaying = played > 0;
        foreach (var now in SaveManager.SaveScritableFile.UserValuesCollection)
        {
            Record(now.idVariable, now.value);
            if (SaveManager.SaveScritableFile.GetVariable(now.idVariable) is not { } variable || !_subscribed.Add(variable)) continue;
            variable.ChangeVariableEvent += () =>
            {
                if (_isPlaying) Record(variable.idVariable, variable.Value); // some are replaced within the same frame
            };
        }
        if (SaveManager.SaveScritableFile.UserValuesCollection.Count < _last.Count) Reset(); // the player began anew
    }

    /// <summary>To be asked as soon as the next process has begun.</summary>
    /// <returns>What was lost; null for nothing.</returns>
    internal string? FindLoss(bool killed)
    {
        var found = SaveManager.SaveScritableFile.UserValuesCollection.ToDictionary(static v => v.idVariable, static v => v.value);
        var unsaved = killed ? MaxUnsavedSeconds : 0;
        var finished = SaveManager.SaveScritableFile.GetVariableID("Tutorial", "hasFinishedTutorial").ToString();
        // A first play that was broken off begins again.
        var counts = _last.GetValueOrDefault(finished) == "True"
            && _played - _replaced.GetValueOrDefault((finished, ""), _played) > unsaved;
        var lost = new List<string>();
        foreach (var (variable, last) in _last)
        {
            var now = found.GetValueOrDefault(variable);
            if (!counts || now == last) continue;
            var age = _replaced.TryGetValue((variable, now ?? ""), out var at) ? _played - at : float.PositiveInfinity;
            if (age <= unsaved) continue;
            var name = SaveManager.SaveScritableFile.GetVariable(variable)?.FullPath;
            lost.Add($"{name} has a value that was replaced {age:0.0} s before: \"{now}\", not \"{last}\"");
        }
        Reset();
        return lost.Count == 0 ? null : string.Join("\n", lost);
    }

    private void Record(string variable, string? value)
    {
        var isKnown = _last.TryGetValue(variable, out var before);
        if (isKnown && before == value) return;
        _replaced[(variable, before ?? "")] = _played;
        _replaced.Remove((variable, value ?? ""));
        _last[variable] = value;
    }

    private void Reset()
    {
        _last.Clear();
        foreach (var value in SaveManager.SaveScritableFile.UserValuesCollection) _last[value.idVariable] = value.value;
    }
}
