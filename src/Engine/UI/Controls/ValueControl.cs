namespace Fernhallow.Engine;

/// <summary>A control with a value. Setting it tells the listeners only when it differs.</summary>
public abstract class ValueControl<T> : Control
{
    private T _value;

    protected ValueControl(T value) => _value = value;

    public T Value
    {
        get => _value;
        set
        {
            if (TrySet(value)) Changed.Raise(_value);
        }
    }

    public event Action<T>? Changed;

    /// <summary>Sets the value without telling anybody.</summary>
    public void SetQuietly(T value) => TrySet(value);

    /// <summary>Forgets all listeners, before the control gets another meaning.</summary>
    public virtual void ClearListeners() => Changed = null;

    protected override void OnCreated()
    {
        _value = Coerce(_value);
        Refresh();
    }

    /// <summary>Brings a wanted value into the allowed range.</summary>
    protected virtual T Coerce(T value) => value;

    /// <summary>Brings what is seen in line with the value.</summary>
    protected virtual void Refresh() { }

    private bool TrySet(T value)
    {
        if (HasOwner && Owner.ActiveInScene) value = Coerce(value); // before that, the range may not have been authored yet
        if (EqualityComparer<T>.Default.Equals(_value, value)) return false;
        _value = value;
        if (HasOwner) Refresh();
        return true;
    }
}
