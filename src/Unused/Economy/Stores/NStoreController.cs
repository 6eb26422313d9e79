namespace Fernhallow;

/// <summary>Store whose products are saved under the number in <see cref="storeName"/>.</summary>
public class NStoreController : NStoreControllerBase
{
    public int storeName { get; init; }

    public override int GetPrefsKey() => storeName;
}
