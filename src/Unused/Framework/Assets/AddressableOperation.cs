namespace Fernhallow;

/// <summary>
/// Loads an asset. The asset is ready in the next frame at the earliest, so that callers can subscribe to <see cref="Completed"/> first.
/// </summary>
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

    /// <summary>Raised with the loaded asset, or with null if the asset doesn't exist.</summary>
    public event Action<T?>? Completed;

    public T? Result { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>Whether the asset has not been released yet.</summary>
    public bool IsValid { get; private set; } = true;

    public void Release() => (IsValid, Result) = (false, null);
}
