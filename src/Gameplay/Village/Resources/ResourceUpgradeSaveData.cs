namespace Fernhallow;

/// <summary>Saved level of one kind of goods.</summary>
public sealed class ResourceUpgradeObject
{
    public int CurrentLevel = 1;
    public string ResourceID = "";

    public ResourceUpgradeObject() { }

    public ResourceUpgradeObject(string resourceID) => ResourceID = resourceID;

    public void UpgradeResource() => CurrentLevel++;
}

/// <summary>Save data with the levels of all goods that the village has made, oldest first.</summary>
public sealed class ResourceUpgradeSaveData
{
    public List<ResourceUpgradeObject> ResourceUpgradeList = [];

    public ResourceUpgradeObject? GetResourceObject(string resourceID) => ResourceUpgradeList.Find(r => r.ResourceID == resourceID);

    public bool ResourceExists(string resourceID) => GetResourceObject(resourceID) != null;

    public void AddNewResource(string resourceID)
    {
        if (!ResourceExists(resourceID)) ResourceUpgradeList.Add(new ResourceUpgradeObject(resourceID));
    }

    public void UpgradeResource(string resourceID, int maxLevel)
    {
        if (GetResourceObject(resourceID) is { } resource && resource.CurrentLevel < maxLevel) resource.UpgradeResource();
    }
}
