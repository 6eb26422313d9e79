namespace Fernhallow;

/// <summary>Reads the saved state of all items at the start, so that the first access causes no delay later.</summary>
public sealed class InventoryItemStoredDataInitializator : Component
{
    public static void Initialize()
    {
        foreach (var item in InventoryDatabase.GetAllItems()) item.InitializeStoredData();
    }

    protected override void OnStarted() => Initialize();
}
