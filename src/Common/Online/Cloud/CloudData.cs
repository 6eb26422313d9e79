using System.Globalization;

namespace Fernhallow;

/// <summary>The village as it lies in the cloud: the whole save, when it was sent and by whom.</summary>
public sealed class CloudData : Component, IDataCloud
{
    public enum Comparison
    {
        Nothing = 0,
        Local = 1,
        Cloud = 2,
        User = 3,
        CloudId = 4,
    }

    private Block _block = new();

    public string saveManagerData => _block.saveManagerData;

    /// <summary>When it was sent, in ticks.</summary>
    public string date => _block.date;
    public string saveGUID => _block.saveGUID;

    /// <summary>Whose it is.</summary>
    public string cloudID => _block.cloudID;
    public List<CloudItemsData> cloudDatas => _block.cloudDatas;

    /// <summary>Whether the village in it could be brought back.</summary>
    public bool IsWhole => SaveManager.IsValidSave(saveManagerData);

    public void Initialize() => CloudManager.Instance.Register(this);

    public (string Key, string Json) Serialize() => (nameof(CloudData), ToJson());

    /// <summary>The numbers by which players know their village stand there twice: one of the two may be damaged.</summary>
    public void Deserialize(string json)
    {
        RecordJson.ReadInto(json, _block);
        var known = new Dictionary<Guid, string>();
        foreach (var item in cloudDatas)
        {
            if (Guid.TryParse(item.itemGUID, out var id)) known[id] = item.value;
        }
        _block.saveManagerData = SaveRescue.Repair(saveManagerData, known);
    }

    public string ToJson() => RecordJson.Write(_block);

    /// <summary>Takes the village as it is at this moment, with the time at which that was.</summary>
    /// <returns>The whole save.</returns>
    public string UploadLocalDataToCloud()
    {
        Log.Info(" - UploadLocalDataToCloud");
        if (saveGUID.Length == 0) _block.saveGUID = Guid.NewGuid().ToString();
        if (cloudID.Length == 0)
        {
            _block.cloudID = CloudManager.Instance.currentUser?.uid ?? "";
            SaveManager.SetPersistentVariable("System", "CloudID", cloudID);
        }
        var now = NTimeManager.CurrentTime; // once: two readings would never be equal again
        _block.date = now.Ticks.ToString(CultureInfo.InvariantCulture);
        Log.Info(" - UploadLocalDataToCloud, SaveDate: " + date);
        SaveManager.SetPersistentVariable("System", "SaveDate", now);
        SaveManager.SetPersistentVariable("System", "Hash", saveGUID);
        LocalData.Instance.ReloadData(); // with this very time
        _block.cloudDatas = LocalData.Instance.localDatas;
        SaveManager.SerializeAll(); // or the copy would not know its own date, and be asked about at every start
        return _block.saveManagerData = SaveManager.MakeBackup();
    }

    /// <summary>Two that were sent at the same time, or look the same, need no question. Which is newer doesn't matter.</summary>
    public Comparison CompareSaves()
    {
        Log.Info(" - CompareSaves");
        CloudAvatarData.Instance.GetAvatar();
        LocalData.Instance.ReloadData();
        var local = LocalData.Instance.localDatas;
        var areEqual = true;
        for (var i = 0; i < local.Count; i++) areEqual &= i < cloudDatas.Count && cloudDatas[i].value == local[i].value;
        if (!long.TryParse(date, CultureInfo.InvariantCulture, out var cloudTime) && date.Length > 0)
            Log.Info($"Error parsing date: ({date})");
        var localTime = CloudManager.SaveDate?.GetValue<DateTime>().Ticks ?? cloudTime;
        Log.Info($"lastSaveDateString: {localTime} dateProp: {cloudTime}");
        var order = cloudTime.CompareTo(localTime);
        Log.Info($"date cloud {(order < 0 ? "minor" : "mayor")} : {cloudTime} {(order == 0 ? "==" : order > 0 ? ">" : "<")} {localTime}");
        return order == 0 || areEqual ? Comparison.Local : Comparison.User;
    }

    /// <summary>Begins the whole save anew.</summary>
    public void ResetData()
    {
        Log.Info(" - ResetData");
        Preferences.DeleteAll();
        SaveManager.RestartCollection();
        Refresh();
    }

    public string NewToString()
    {
        var text = ToString();
        Log.Info(text);
        return text;
    }

    public void ReturnCloudDatasList()
    {
        for (var i = 0; i < cloudDatas.Count; i++) Log.Info($"cloudData {i}: {cloudDatas[i]}");
    }

    public override string ToString()
    {
        ReturnCloudDatasList();
        return $"date: {date}, saveGUID: {saveGUID}, cloudID: {cloudID}";
    }

    /// <summary>Nothing of one player may be taken for another's.</summary>
    internal void Clear() => _block = new Block();

    protected override void OnEnabled()
    {
        Initialize();
        Listen(() => FirebaseManager.AuthOnSignOut += OnSignOut, () => FirebaseManager.AuthOnSignOut -= OnSignOut);
        Listen(() => CloudManager.OnUploadSuccess += OnUploadSuccess, () => CloudManager.OnUploadSuccess -= OnUploadSuccess);
        Listen(() => CloudManager.OnDownloadCloudInfo += OnDownloadInfo, () => CloudManager.OnDownloadCloudInfo -= OnDownloadInfo);
    }

    private static void Refresh()
    {
        LocalData.Instance.ReloadData();
        CloudAvatarData.Instance.GetAvatar();
    }

    private void OnSignOut()
    {
        Log.Info(" - OnSignOut");
        CloudManager.Instance.areDifferentAccounts = false;
        Clear();
        Refresh();
    }

    private void OnUploadSuccess()
    {
        Log.Info(" - OnUploadSucess");
        Refresh();
    }

    private void OnDownloadInfo() => Log.Info(" - OnDownloadCloudInfo");

    private sealed class Block
    {
        public string saveManagerData = "";
        public string date = "";
        public string saveGUID = "";
        public string cloudID = "";
        public List<CloudItemsData> cloudDatas = [];
    }
}
