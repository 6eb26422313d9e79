using System.Globalization;

namespace Fernhallow;

/// <summary>The definition of one saved variable, and the way to its value.</summary>
public class VariableBase : IComparable<VariableBase>
{
    public string idVariable = "";
    public string nameVariable = "";
    public string description = "";
    public string nameCollection = "";
    public VarOwner owner;
    public PersistentTypeData.TypeData idType;
    public string defaultValue = "";

    /// <summary>Coins and gems, also those that still wait somewhere: a whole number, and nobody here has debts.</summary>
    internal bool isMoney;

    private Guid guidVariable;

    /// <summary>After every write, also of the same text.</summary>
    public event Action? ChangeVariableEvent;

    public Guid IdVariable => guidVariable != Guid.Empty ? guidVariable : guidVariable = Guid.Parse(idVariable);
    public string StringIdVariable => idVariable;
    public virtual PersistentTypeData.TypeData IdType => idType;
    public virtual string NameVariable => nameVariable;
    public virtual string Description => description;
    public virtual string NameCollection => nameCollection;
    public string DefaultValue => defaultValue;
    public VarOwner Owner => owner;

    /// <summary>"collection:variable", as it is named everywhere.</summary>
    public string FullPath => nameCollection + ":" + nameVariable;

    public Collection? Collection => SaveManager.SaveScritableFile.Collections.GetCollection(nameCollection);

    public Type? DataType => PersistentTypeData.GetTypeFromEnum(idType);

    /// <summary>The stored text, or the default when it was never written.</summary>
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

    /// <summary>What can't be read is told in the log, and the best that can be had takes its place for good.</summary>
    public T? GetValue<T>()
    {
        var text = Value;
        try
        {
            return Convert<T>(text);
        }
        catch (FormatException fault) when (saved && ValidateType<T>()) // a reader with a wrong type must not cost the value
        {
            return SaveRescue.Read<T>(this, text, fault);
        }
    }

    /// <param name="def">True when it was never written.</param>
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

    /// <summary>Writes a value. One of another type is taken as it is, if it can become one of the variable's own.</summary>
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
        catch (Exception fault) when (fault is InvalidCastException or FormatException or OverflowException)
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

/// <summary>One stored value: the variable's id and its text.</summary>
public sealed class UserVariableBase(string idVariable, string? value) : IComparable<UserVariableBase>
{
    public string idVariable = idVariable;
    public string? value = value;

    public Guid IdVariable { get => Guid.Parse(idVariable); set => idVariable = value.ToString(); }

    public int CompareTo(UserVariableBase? other) => string.CompareOrdinal(idVariable, other?.idVariable);
}
