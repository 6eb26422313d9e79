using System.Globalization;

namespace Fernhallow;

/// <param name="start">Makes the value with which it begins.</param>
public sealed class FlowchartVariable<T>(Func<T> start) : ZeltVariable
{
    private T _value = start();

    public T Value
    {
        get => Scope switch
        {
            VariableScope.Global => SaveManager.GetGlobalVar(Key, _value)!,
            VariableScope.SaveManager => SaveManager.GetPersistentVariable<T>(Key, _value)!,
            _ => _value,
        };
        set
        {
            switch (Scope)
            {
                case VariableScope.Global:
                    SaveManager.SetGlobalVar(Key, value);
                    break;
                case VariableScope.SaveManager:
                    SaveManager.SetPersistentVariable(Key, value);
                    break;
                default:
                    _value = value;
                    break;
            }
        }
    }

    public override string Text => Value switch
    {
        null => "",
        IFormattable value => value.ToString(null, CultureInfo.InvariantCulture),
        var value => value.ToString() ?? "",
    };

    public override bool TryRead(string text)
    {
        try
        {
            if (Convert.ChangeType(text, typeof(T), CultureInfo.InvariantCulture) is not T value) return false;
            Value = value;
            return true;
        }
        catch (Exception fault) when (fault is FormatException or InvalidCastException or OverflowException)
        {
            return false;
        }
    }

    public override void OnReset() => Value = start();
}
