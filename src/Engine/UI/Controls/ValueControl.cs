namespace Fernhallow.Engine;

/// <summary>Control with a value. <see cref="Changed"/> is raised only if the new value is different.</summary>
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

    /// <summary>Sets the value without raising <see cref="Changed"/>.</summary>
    public void SetQuietly(T value) => TrySet(value);

    /// <summary>Removes all subscribers, before the control gets another function.</summary>
    public virtual void ClearListeners() => Changed = null;

    protected override void OnCreated()
    {
        _value = Coerce(_value);
        Refresh();
    }

    /// <summary>Returns the nearest value that is allowed.</summary>
    protected virtual T Coerce(T value) => value;

    /// <summary>Updates the appearance after the value has changed.</summary>
    protected virtual void Refresh() { }

    private bool TrySet(T value)
    {
        if (HasOwner && Owner.ActiveInScene) value = Coerce(value); // while the object is inactive, the limits may not be set yet
        if (EqualityComparer<T>.Default.Equals(_value, value)) return false;
        _value = value;
        if (HasOwner) Refresh();
        return true;
    }
}
