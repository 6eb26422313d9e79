namespace Fernhallow;

public static partial class SaveManager
{
    /// <param name="def">True if the value was never written.</param>
    public static T? GetPersistentVariable<T>(Guid index, out bool def, T? DefaultValue = default)
    {
        def = true;
        return SaveScritableFile.GetVariable(index) is { } variable ? variable.GetValue<T>(out def) : DefaultValue;
    }

    /// <summary>
    /// Returns the saved value, or the default from the table of variables if none is saved. <paramref name="DefaultValue"/> is returned
    /// only if the table has no such variable.
    /// </summary>
    public static T? GetPersistentVariable<T>(Guid index, T? DefaultValue = default) =>
        SaveScritableFile.GetVariable(index) is { } variable ? variable.GetValue<T>() : DefaultValue;

    /// <param name="index">"collection:variable", or an id exactly as written in the table.</param>
    public static T? GetPersistentVariable<T>(string index, out bool def, T? DefaultValue = default)
    {
        def = true;
        return GetPersistentVariableBase(index) is { } variable ? variable.GetValue<T>(out def) : DefaultValue;
    }

    public static T? GetPersistentVariable<T>(string guidIndex, T? DefaultValue = default) =>
        GetPersistentVariableBase(guidIndex) is { } variable ? variable.GetValue<T>() : DefaultValue;

    public static T? GetPersistentVariable<T>(string collectionName, string variableName, out bool def, T? DefaultValue) =>
        GetPersistentVariable(SaveScritableFile.GetVariableID(collectionName, variableName), out def, DefaultValue);

    /// <summary>
    /// Returns the value of a variable in a collection. The third argument is required, because a call with only two texts means an id and
    /// a default.
    /// </summary>
    public static T? GetPersistentVariable<T>(string collectionName, string variableName, T? DefaultValue) =>
        GetPersistentVariable(SaveScritableFile.GetVariableID(collectionName, variableName), DefaultValue);

    public static void SetPersistentVariable<T>(Guid index, T value)
    {
        if (SaveScritableFile.GetVariable(index) is { } variable) Set(variable, value);
        else Log.Error("ERROR: " + index + " Dont exist");
    }

    public static void SetPersistentVariable<T>(string index, T value)
    {
        if (GetPersistentVariableBase(index) is { } variable) Set(variable, value);
        else Log.Error("ERROR: " + index + " Dont exist");
    }

    public static void SetPersistentVariable<T>(string collectionName, string variableName, T value) =>
        SetPersistentVariable(SaveScritableFile.GetVariableID(collectionName, variableName), value);

    public static VariableBase? GetPersistentVariableBase(Guid index) => SaveScritableFile.GetVariable(index);

    public static VariableBase? GetPersistentVariableBase(string collectionName, string variableName) =>
        SaveScritableFile.GetVariable(SaveScritableFile.GetVariableID(collectionName, variableName));

    public static VariableBase? GetPersistentVariableBase(string index)
    {
        if (!index.Contains(':'))
        {
            if (!Guid.TryParse(index, out _)) Log.Info($"\"{index}\" is neither the id of a saved variable nor \"collection:name\".");
            return SaveScritableFile.GetVariable(index);
        }
        var parts = index.Split(':');
        return GetPersistentVariableBase(parts[0], parts[1]);
    }

    public static bool ExistPersistentVariable(Guid index) => SaveScritableFile.ExistVariable(index);

    public static bool ExistPersistentVariable(string index) => GetPersistentVariableBase(index) != null;

    public static bool ExistPersistentVariable(string collectionName, string variableName) =>
        SaveScritableFile.GetVariableID(collectionName, variableName) != Guid.Empty;

    public static bool ExistCollection(string collectionName) => SaveScritableFile.Collections.CollectionExist(collectionName);

    /// <summary>Sets a value that is not saved and exists only until the game ends.</summary>
    public static void SetGlobalVar<T>(string name, T var)
    {
        Initialize();
        GlobalVars[name] = var;
    }

    public static T? GetGlobalVar<T>(string name, T? Default = default)
    {
        Initialize();
        return GlobalVars.TryGetValue(name, out var value) ? (T?)value : Default;
    }

    public static string? GetStringGlobalVar(string name)
    {
        Initialize();
        return GlobalVars.GetValueOrDefault(name)?.ToString();
    }

    public static Type? GetGlobalType(string name)
    {
        Initialize();
        return GlobalVars.GetValueOrDefault(name)?.GetType();
    }

    public static bool ExistVar(string name)
    {
        Initialize();
        return GlobalVars.ContainsKey(name);
    }

    private static void Set<T>(VariableBase variable, T value)
    {
        var isRecord = PersistentTypeData.GetEnumFromType(value) == PersistentTypeData.TypeData.Null;
        if (isRecord == (variable.idType == PersistentTypeData.TypeData.Null)) variable.SetValue(value);
    }
}
