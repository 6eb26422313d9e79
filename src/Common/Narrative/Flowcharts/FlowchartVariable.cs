/*
 * Gives a flowchart variable one typed property whose storage depends on the scope at each access.
 * Texts, parsing and resets go through that property, so they reach the global store or the save
 * too. Changing the scope doesn't move the value.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>A variable of a flowchart. Its <see cref="ZeltVariable.Scope"/> decides where the value is stored.</summary>
/// <param name="start">Creates the initial value.</param>
public sealed class FlowchartVariable<T>(Func<T> start) : ZeltVariable
{
    /// <summary>
    /// Writes in the Global and SaveManager scopes bypass this field, so there it serves as the
    /// fallback passed to the store.
    /// </summary>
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
            // For an int, "12" gives 12, but "abc" or "99999999999" throws before the assignment.
            if (Convert.ChangeType(text, typeof(T), CultureInfo.InvariantCulture) is not T value) return false;
            Value = value;
            return true;
        }
        catch (Exception exception) when (exception is FormatException or InvalidCastException or OverflowException)
        {
            return false;
        }
    }

    /// <summary>
    /// Runs the factory again, because the field may hold a later value.
    /// </summary>
    public override void OnReset() => Value = start();
}
