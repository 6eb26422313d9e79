namespace Fernhallow;

/// <summary>Loads single assets by reference.</summary>
public static class AddressablesManager
{
    /// <summary>Null, and an error in the log, without a reference.</summary>
    public static AddressableOperationHandle<T>? LoadAddressableAsset<T>(AddressableReference? assetReference) where T : class
    {
        if (assetReference is { HasKey: true })
            return new AddressableOperationHandle<T>(assetReference, new AddressableOperation<T>(assetReference));
        Log.Error("Asset reference is null");
        return null;
    }
}
