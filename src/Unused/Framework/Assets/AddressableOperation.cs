namespace Fernhallow;

/// <summary>An asset on its way. It comes no earlier than the next frame, so that everybody can listen first.</summary>
public sealed class AddressableOperation<T> where T : class
{
    public AddressableOperation(AddressableReference reference) => MainThread.Post(() =>
    {
        if (!IsValid) return;
        Result = Resources.Load<T>(reference.Key);
        if (Result == null) Log.Error($"There is no {typeof(T).Name} \"{reference.Key}\".");
        IsDone = true;
        Completed.Raise(Result);
    });

    /// <summary>Gets null for an asset that there isn't.</summary>
    public event Action<T?>? Completed;

    public T? Result { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>Until it is released.</summary>
    public bool IsValid { get; private set; } = true;

    public void Release() => (IsValid, Result) = (false, null);
}
