/*
 * Lets several services be edited as one, using only the fields that MultipleObjects handles. The
 * constructor runs Init, which keeps the list and compares its entries; the asset class carries
 * the result and publishes its latest instance.
 */
namespace Fernhallow;

/// <inheritdoc/>
public sealed class MultipleServiceObjects : MultipleObjects<ServiceObject>
{
    public MultipleServiceObjects(IReadOnlyList<ServiceObject> services) => Init(services);

    public IReadOnlyList<ServiceObject> services => Entries;
}

/// <inheritdoc cref="MultipleProductObjectsBase"/>
public sealed class MultipleServiceObjectsBase : DataAsset
{
    private static readonly ResetAtRestart _reset = new(static () => instance = null);

    public MultipleServiceObjectsBase() => instance = this;

    /// <inheritdoc cref="MultipleProductObjectsBase.instance"/>
    public static MultipleServiceObjectsBase? instance { get; private set; }

    public MultipleServiceObjects? data { get; set; }
}
