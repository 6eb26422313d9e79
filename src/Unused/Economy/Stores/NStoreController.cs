namespace Fernhallow;

/// <summary>A store whose saved shelves go by a number of their own.</summary>
public class NStoreController : NStoreControllerBase
{
    public int storeName { get; init; }

    public override int GetPrefsKey() => storeName;
}
