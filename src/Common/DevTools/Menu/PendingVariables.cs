namespace Fernhallow;

/// <summary>
/// Changes to saved variables that the tester has not saved yet. They are kept when the menu closes, but not when the game ends.
/// </summary>
internal static class PendingVariables
{
    private static readonly List<(VariableBase Variable, string Value)> _changes = [];
    private static readonly ResetAtRestart _reset = new(_changes.Clear);

    internal static bool Any(string? collection = null) => _changes.Exists(c => IsIn(c.Variable, collection));

    internal static string? ValueOf(VariableBase variable) =>
        _changes.Find(c => c.Variable == variable) is { Variable: not null } found ? found.Value : null;

    internal static void Set(VariableBase variable, string? value)
    {
        var at = _changes.FindIndex(c => c.Variable == variable);
        if (at >= 0) _changes.RemoveAt(at);
        if (value != null) _changes.Insert(at >= 0 ? at : _changes.Count, (variable, value));
    }

    internal static void Discard(string? collection) => _changes.RemoveAll(c => IsIn(c.Variable, collection));

    internal static void Save(string? collection)
    {
        foreach (var (variable, value) in _changes.Where(c => IsIn(c.Variable, collection)).ToArray())
            // This call raises no events, so the game uses the new value only after a restart.
            SaveManager.SaveScritableFile.SetVariableValue(variable.IdVariable, value);
        Discard(collection);
    }

    private static bool IsIn(VariableBase variable, string? collection) => collection == null || variable.nameCollection == collection;
}
