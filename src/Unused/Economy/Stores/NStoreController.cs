namespace Fernhallow;

/// <summary>Store that saves its products under a number of its own.</summary>
public class NStoreController : NStoreControllerBase
{
    public int storeName { get; init; }

    public override int GetPrefsKey() => storeName;
}
