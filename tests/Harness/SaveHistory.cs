namespace Fernhallow.Tests;

/// <summary>
/// Records when each saved value was replaced. After a normal end the next start must find the latest values. After a kill it may also find
/// values that were replaced too recently to be saved.
/// </summary>
internal sealed class SaveHistory
{
    /// <summary>
    /// Seconds of play after which a changed value must be on the disk: the longest delay of a save and a moment for the disk.
    /// </summary>
    private const float MaxUnsavedSeconds = 12;

    private readonly Dictionary<string, string?> _last = [];
    private readonly Dictionary<(string Variable, string Value), float> _replaced = [];
    // Compares references, because equal variables of two games would otherwise count as one.
    private readonly HashSet<VariableBase> _subscribed = new(ReferenceEqualityComparer.Instance);
    private float _played;
    private bool _isPlaying;

    /// <summary>Records changed values.</summary>
    /// <param name="played">Seconds of play since the last call; 0 right before the game ends.</param>
    internal void Update(float played)
    {
        _played += played;
        _isPlaying = played > 0;
        foreach (var saved in SaveManager.SaveScritableFile.UserValuesCollection)
        {
            Record(saved.idVariable, saved.value);
            if (SaveManager.SaveScritableFile.GetVariable(saved.idVariable) is not { } variable || !_subscribed.Add(variable)) continue;
            variable.ChangeVariableEvent += () =>
            {
                if (_isPlaying) Record(variable.idVariable, variable.Value); // a value can change twice within a frame
            };
        }
        if (SaveManager.SaveScritableFile.UserValuesCollection.Count < _last.Count) Reset(); // the player has started a new game
    }

    /// <summary>Compares the values after a restart with the recorded ones. Call it as soon as the game has started again.</summary>
    /// <returns>The values that were lost, or null.</returns>
    /// <param name="killed">Whether the game was killed before the restart.</param>
    internal string? FindLoss(bool killed)
    {
        var found = SaveManager.SaveScritableFile.UserValuesCollection.ToDictionary(static v => v.idVariable, static v => v.value);
        var unsaved = killed ? MaxUnsavedSeconds : 0;
        var finished = SaveManager.SaveScritableFile.GetVariableID("Tutorial", "hasFinishedTutorial").ToString();
        // A main tutorial that wasn't finished starts again, so its values may be lost.
        var isTutorialSaved = _last.GetValueOrDefault(finished) == "True"
            && _played - _replaced.GetValueOrDefault((finished, ""), _played) > unsaved;
        var lost = new List<string>();
        foreach (var (variable, last) in _last)
        {
            var now = found.GetValueOrDefault(variable);
            if (!isTutorialSaved || now == last) continue;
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
