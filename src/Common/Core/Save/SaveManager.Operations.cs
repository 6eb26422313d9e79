using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow;

public enum VarOperations
{
    Reset = -1,
    Assign = 0,
    Negation = 1,
    Addition = 2,
    Subtraction = 3,
    Multiplication = 4,
    Division = 5,
    Modulus = 6,
    Exponentiation = 7,
    /// <summary>Calculates a root, despite the name.</summary>
    Floor = 8,
}

/// <summary>The values of <see cref="VarOperations"/> that authoring tools offer.</summary>
public enum ConstIntOperations
{
    Assign = 0,
    Addition = 2,
    Subtraction = 3,
    Multiplication = 4,
    Division = 5,
    Modulus = 6,
    Exponentiation = 7,
    Floor = 8,
}

public static partial class SaveManager
{
    /// <summary>One operation on one saved variable.</summary>
    public sealed class OperationOnVariable
    {
        public string idVariable = "";
        public string value = "";
        public VarOperations operation;

        public Guid guidVariable => Guid.Parse(idVariable);
    }

    public sealed class OperationsOnVariables
    {
        public OperationOnVariable[] Variables = [];
    }

    /// <returns>Whether a value was written.</returns>
    public static bool ApplyOperation(VariableBase variable, OperationOnVariable newVariable)
    {
        // The value of a record is not logged, because it can be very long.
        Log.Info(
            $"{newVariable.operation} {variable.idType} {(variable.idType == PersistentTypeData.TypeData.Null ? "" : variable.Value)}");
        var isNumber =
            variable.idType is PersistentTypeData.TypeData.Int or PersistentTypeData.TypeData.Float or PersistentTypeData.TypeData.Double;
        switch (newVariable.operation)
        {
            case VarOperations.Reset:
                variable.Value = variable.defaultValue;
                return true;
            case VarOperations.Assign when SavedText.CanRead(newVariable.value, variable.idType):
                variable.Value = newVariable.value;
                return true;
            case VarOperations.Assign:
                Log.Error("Invalid Cast in " + variable.nameVariable + "!!!");
                return false;
            case VarOperations.Negation when variable.idType == PersistentTypeData.TypeData.Bool:
                variable.Value = SavedText.Write(!variable.GetValue<bool>());
                return true;
            case VarOperations.Negation when isNumber:
                variable.Value = NumberText.Of(-ParseNumber(variable.Value));
                return true;
            case VarOperations.Negation:
            case var _ when !isNumber:
                Log.Info("Invalid operation for variable type");
                return false;
        }
        var result = Calculate(ParseNumber(variable.Value), ParseNumber(newVariable.value), newVariable.operation);
        variable.Value = variable.idType switch
        {
            PersistentTypeData.TypeData.Int => SavedText.Write(ToInt(result)),
            PersistentTypeData.TypeData.Float => SavedText.Write((float)result),
            _ => SavedText.Write(result),
        };
        return true;
    }

    public static bool VariablesAssimilation(IEnumerable<OperationOnVariable> Variables)
    {
        foreach (var change in Variables)
        {
            if (GetPersistentVariableBase(change.guidVariable) is { } variable) ApplyOperation(variable, change);
            else Log.Warning($"There is no saved variable {change.idVariable}.");
        }
        return true;
    }

    public static bool JSONAssimilation(string JSON) =>
        VariablesAssimilation(RecordJson.Read<OperationsOnVariables>(JSON)?.Variables ?? []);

    /// <summary>Returns the save as it was last written. Call <see cref="Serialize"/> before to include the latest changes.</summary>
    public static string MakeBackup() => CollectionPlayerPref;

    /// <summary>Whether a text can replace the save.</summary>
    /// <param name="isFromTesters">Whether testers may have written negative balances and unusual values on purpose.</param>
    public static bool IsValidSave(string JSON, bool isFromTesters = false) => SaveRescue.FindError(JSON, isFromTesters) == null;

    /// <summary>
    /// Replaces the whole save, unless the text is invalid. The game restarts, so that no record in memory overwrites the new save.
    /// </summary>
    public static bool RestoreBackup(string JSON, bool isFromTesters = false)
    {
        if (SaveRescue.FindError(JSON, isFromTesters) is { } error)
        {
            Log.Error($"The backup isn't a valid save, so the current save is kept: «{error}»");
            return false;
        }
        Log.Error("Restore"); // support searches the log for this line when a player reports a lost village
        Initialize();
        SerializeIfDirty(); // so that the replaced save contains the latest changes
        SaveController.StopSaveTimer();
        Preferences.StartNewSave();
        CollectionPlayerPref = JSON;
        Preferences.Flush();
        Deserialize();
        OnSaveRestoreBackUp.Raise();
        Loop.Restart();
        return true;
    }

    /// <summary>
    /// Returns the paths of all variables whose collection or name matches the key. A key such as "collection:part" searches in one
    /// collection.
    /// </summary>
    public static List<string> GetPersistentVariableMatchWith(string key, bool CoincideOnlyAtStart, Type? type = null)
    {
        var found = new List<string>();
        var path = VariablePath().Match(key);
        foreach (var collection in SaveScritableFile.Collections.Collections)
        {
            var named = path.Success
                ? collection.nameCollection.Equals(path.Groups[1].Value, StringComparison.OrdinalIgnoreCase)
                : Matches(collection.nameCollection, key);
            if (path.Success && !named) continue;
            var part = path.Success ? path.Groups[2].Value : named ? "" : key;
            found.AddRange(
                VariablesOfType(collection, type).Where(v => part.Length == 0 || Matches(v.nameVariable, part))
                .Select(static v => v.FullPath));
        }
        return found;

        bool Matches(string name, string pattern) => CoincideOnlyAtStart
            ? name.StartsWith(pattern, StringComparison.OrdinalIgnoreCase)
            : name.Contains(pattern, StringComparison.OrdinalIgnoreCase);
    }

    public static Dictionary<string, string> GetAllVariablesKeys(Type? type = null)
    {
        var keys = new Dictionary<string, string>();
        foreach (var variable in SaveScritableFile.Collections.Collections.SelectMany(c => VariablesOfType(c, type)))
            keys.Add(variable.FullPath, variable.IdVariable.ToString());
        return keys;
    }

    private static IEnumerable<VariableBase> VariablesOfType(Collection collection, Type? type) =>
        collection.GetListVariables().OfType<VariableBase>().Where(v => type == null || v.DataType == type);

    private static double Calculate(double x, double v, VarOperations operation) => operation switch
    {
        VarOperations.Addition => x + v,
        VarOperations.Subtraction => x - v,
        VarOperations.Multiplication => x * v,
        VarOperations.Division => x / v,
        VarOperations.Modulus => x % v,
        VarOperations.Exponentiation => Math.Pow(x, v),
        VarOperations.Floor => Math.Pow(x, 1 / v),
        _ => x,
    };

    // Infinity is the result of a division by zero. It becomes the smallest number, as in saves from other devices.
    private static int ToInt(double number) =>
        double.IsPositiveInfinity(number) ? int.MinValue : double.IsNaN(number) ? 0 : (int)Math.Clamp(number, int.MinValue, int.MaxValue);

    private static double ParseNumber(string text) => double.Parse(text, CultureInfo.InvariantCulture);

    [GeneratedRegex("^([^:]+):([^:]*)$")]
    private static partial Regex VariablePath();
}
