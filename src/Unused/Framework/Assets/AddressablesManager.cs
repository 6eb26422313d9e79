namespace Fernhallow;

/// <summary>Loads single assets by reference.</summary>
public static class AddressablesManager
{
    /// <summary>Loads an asset. If there is no reference, an error is logged and null returned.</summary>
    public static AddressableOperationHandle<T>? LoadAddressableAsset<T>(AddressableReference? assetReference) where T : class
    {
        if (assetReference is { HasKey: true })
            return new AddressableOperationHandle<T>(assetReference, new AddressableOperation<T>(assetReference));
        Log.Error("Asset reference is null");
        return null;
    }
}
