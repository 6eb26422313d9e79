namespace Fernhallow;

/// <summary>Holds an asset that was loaded by reference until it is released.</summary>
public sealed class AddressableOperationHandle<T> where T : class
{
    private bool isReleased;

    public AddressableOperationHandle(AddressableReference assetReference, AddressableOperation<T> asyncOperation)
    {
        (this.assetReference, this.asyncOperation) = (assetReference, asyncOperation);
        asyncOperation.Completed += result => OnComplete?.Invoke(result);
    }

    /// <summary>Gets the asset, or null when there is none.</summary>
    public Action<T?>? OnComplete { get; set; }

    public AddressableReference assetReference { get; }

    public AddressableOperation<T> asyncOperation { get; }

    /// <summary>A second call does nothing.</summary>
    public void Release()
    {
        if (isReleased || !asyncOperation.IsValid) return;
        asyncOperation.Release();
        isReleased = true;
    }
}
