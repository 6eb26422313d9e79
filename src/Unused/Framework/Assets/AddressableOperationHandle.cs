namespace Fernhallow;

/// <summary>Holds an asset that was loaded by its reference, until <see cref="Release"/> is called.</summary>
public sealed class AddressableOperationHandle<T> where T : class
{
    private bool isReleased;

    public AddressableOperationHandle(AddressableReference assetReference, AddressableOperation<T> asyncOperation)
    {
        (this.assetReference, this.asyncOperation) = (assetReference, asyncOperation);
        asyncOperation.Completed += result => OnComplete?.Invoke(result);
    }

    /// <summary>Called with the loaded asset, or with null if the asset doesn't exist.</summary>
    public Action<T?>? OnComplete { get; set; }

    public AddressableReference assetReference { get; }

    public AddressableOperation<T> asyncOperation { get; }

    /// <summary>Releases the asset. A second call does nothing.</summary>
    public void Release()
    {
        if (isReleased || !asyncOperation.IsValid) return;
        asyncOperation.Release();
        isReleased = true;
    }
}
