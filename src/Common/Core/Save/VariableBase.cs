using System.Globalization;

namespace Fernhallow;

/// <summary>Definition of a saved variable, with access to its value.</summary>
public class VariableBase : IComparable<VariableBase>
{
    public string idVariable = "";
    public string nameVariable = "";
    public string description = "";
    public string nameCollection = "";
    public VarOwner owner;
    public PersistentTypeData.TypeData idType;
    public string defaultValue = "";

    /// <summary>
    /// Whether the variable is an amount of coins or gems, including amounts that the player has not collected yet. The amount can't be
    /// negative.
    /// </summary>
    internal bool isMoney;

    private Guid guidVariable;

    /// <summary>Raised after every write, even if the text is the same as before.</summary>
    public event Action? ChangeVariableEvent;

    public Guid IdVariable => guidVariable != Guid.Empty ? guidVariable : guidVariable = Guid.Parse(idVariable);
    public string StringIdVariable => idVariable;
    public virtual PersistentTypeData.TypeData IdType => idType;
    public virtual string NameVariable => nameVariable;
    public virtual string Description => description;
    public virtual string NameCollection => nameCollection;
    public string DefaultValue => defaultValue;
    public VarOwner Owner => owner;

    /// <summary>Path of the variable: "collection:variable".</summary>
    public string FullPath => nameCollection + ":" + nameVariable;

    public Collection? Collection => SaveManager.SaveScritableFile.Collections.GetCollection(nameCollection);

    public Type? DataType => PersistentTypeData.GetTypeFromEnum(idType);

    /// <summary>The saved text, or the default if the variable was never written.</summary>
    public string Value
    {
        get => SaveManager.SaveScritableFile.GetVariableValue(IdVariable) ?? defaultValue;
        set
        {
            SaveManager.SaveScritableFile.SetVariableValue(IdVariable, value);
            ChangeVariableEvent.Raise();
        }
    }

    public bool saved => SaveManager.SaveScritableFile.GetVariableValue(IdVariable) != null;

    /// <summary>
    /// Returns the value. If the saved text can't be read, an error is logged, and the best possible replacement is saved.
    /// </summary>
    public T? GetValue<T>()
    {
        var text = Value;
        try
        {
            return Convert<T>(text);
        }
        catch (FormatException exception) when (saved && ValidateType<T>()) // an access with a wrong type must not replace the value
        {
            return SaveRescue.Read<T>(this, text, exception);
        }
    }

    /// <param name="def">True if the value was never written.</param>
    public T? GetValue<T>(out bool def)
    {
        def = !saved;
        return GetValue<T>();
    }

    public object? GetValue(Type? typedata = null) => Convert(Value, typedata);

    public T? GetDefaultValue<T>() => Convert<T>(defaultValue);

    public object? GetDefaultValue(Type? typedata = null) => Convert(defaultValue, typedata);

    public static object? GetDefaulTypetValue(Type type) => type.IsValueType ? Activator.CreateInstance(type) : null;

    public bool ValidateType<T>(T? data = default) => PersistentTypeData.GetEnumFromType(data) == idType;

    /// <summary>Saves a value. A value of another type is only accepted if it can be converted to the variable's type.</summary>
    public void SetValue<T>(T data)
    {
        if (ValidateType(data))
        {
            Value = SavedText.Write(data);
            return;
        }
        Log.Warning("The type dont match in " + nameVariable);
        if (PersistentTypeData.GetEnumFromType(data) != PersistentTypeData.TypeData.Null && CanHold(data)) Value = SavedText.Write(data);
        else Log.Error("Invalid Cast in " + nameVariable + "!!!");
    }

    private bool CanHold(object? data)
    {
        try
        {
            return DataType is { } type && System.Convert.ChangeType(data, type, CultureInfo.InvariantCulture) != null;
        }
        catch (Exception exception) when (exception is InvalidCastException or FormatException or OverflowException)
        {
            return false;
        }
    }

    public VariableRev GetVariableRev() => new(nameVariable, defaultValue, idType, nameCollection, description, IdVariable);

    public static explicit operator UserVariableBase(VariableBase variable) => new(variable.IdVariable.ToString(), variable.defaultValue);

    public virtual int CompareTo(VariableBase? other) => string.CompareOrdinal(idVariable, other?.idVariable);

    public override bool Equals(object? obj) => obj is VariableBase other && Definition == other.Definition;

    public override int GetHashCode() => Definition.GetHashCode();

    private (string, string, string, PersistentTypeData.TypeData, VarOwner, string, string) Definition =>
        (idVariable, nameVariable, nameCollection, idType, owner, defaultValue, description);

    private T? Convert<T>(string text) =>
        idType == PersistentTypeData.TypeData.Null && text.Length == 0 ? default : SavedText.Read<T>(text);

    private object? Convert(string text, Type? type)
    {
        type ??= DataType ?? typeof(string);
        return idType == PersistentTypeData.TypeData.Null && text.Length == 0 ? GetDefaulTypetValue(type) : SavedText.Read(text, type);
    }
}

/// <summary>A saved value: the text, and the id of its variable.</summary>
public sealed class UserVariableBase(string idVariable, string? value) : IComparable<UserVariableBase>
{
    public string idVariable = idVariable;
    public string? value = value;

    public Guid IdVariable { get => Guid.Parse(idVariable); set => idVariable = value.ToString(); }

    public int CompareTo(UserVariableBase? other) => string.CompareOrdinal(idVariable, other?.idVariable);
}
