namespace Fernhallow;

/// <summary>The values by which players recognise their village when they have to choose between two.</summary>
public sealed class LocalData : Singleton<LocalData>
{
    public List<CloudItemsData> localDatas { get; } =
    [
        Item("6c5ab53e-839b-5d84-9b90-aa74912891a5", "icon-coin", "Cloud_Coins"),
        Item("721ed337-c963-5b13-a422-83b2f7db770e", "icon-gem", "Cloud_Gems"),
        Item(SesionTracking.gameSessionSaveKey, "icon-sun", "Cloud_Visits"),
        Item("0927f950-69ee-5d01-916b-c99e77bccdf5", "icon-forest", "Cloud_TreeGifts"),
        // the date distinguishes two villages whose other values are equal
        Item("02e5a456-399e-5227-b9c1-8e7f68ce596d", "icon-cloud", "Cloud_SentOn"),
    ];

    /// <summary>Reads the current values from the save.</summary>
    public void ReloadData()
    {
        foreach (var item in localDatas) item.value = SaveManager.GetPersistentVariable<string>(Guid.Parse(item.itemGUID)) ?? "";
    }

    protected override void OnEnabled() => ReloadData();

    protected override void OnDisabled() => ReloadData();

    private static CloudItemsData Item(string id, string icon, string words) =>
        new() { itemGUID = id, icon = new ItemIcon(icon), verbanixID = words };
}
