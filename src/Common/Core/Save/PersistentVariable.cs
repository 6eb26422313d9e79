namespace Fernhallow;

/// <summary>
/// Typed access to one saved variable. It stores no value itself: every access reads the save, and every record that it returns is a new
/// object.
/// </summary>
public sealed class PersistentVariable<T>(string Token, string collection, string name, T? Def = default)
{
    public string Collection { get; } = collection;
    public string Name { get; } = name;
    public T? DefaultValue { get; } = Def;
    public Guid IdVariable { get; } = Guid.Parse(Token);

    public T? Value
    {
        get => SaveManager.GetPersistentVariable(IdVariable, DefaultValue);
        set => SaveManager.SetPersistentVariable(IdVariable, value);
    }

    public VariableBase? Body() => SaveManager.GetPersistentVariableBase(IdVariable);

    public override string ToString() => Body()?.Value ?? "";

    public override bool Equals(object? obj) => obj switch
    {
        PersistentVariable<T> other => EqualityComparer<T?>.Default.Equals(Value, other.Value),
        T value => EqualityComparer<T?>.Default.Equals(Value, value),
        _ => false,
    };

    public override int GetHashCode() => Value?.GetHashCode() ?? 0;
}
