namespace Fernhallow;

/// <summary>Base class of components that show one product of a store.</summary>
public abstract class NItemStoreControllerBase : Component
{
    protected NStoreControllerBase? controller { get; private set; }

    public NStoreItemBase? Model { get; protected set; }

    public virtual void Setup(NStoreItemBase? data, NStoreControllerBase store) => (Model, controller) = (data, store);
}
