namespace Fernhallow;

/// <summary>Reads at the start what the player owns, so that nobody waits for it later.</summary>
public sealed class InventoryItemStoredDataInitializator : Component
{
    public static void Initialize()
    {
        foreach (var item in InventoryDatabase.GetAllItems()) item.InitializeStoredData();
    }

    protected override void OnStarted() => Initialize();
}
