using System.Globalization;

namespace Fernhallow;

/// <summary>The copy of the village in the cloud: the whole save, its date and its owner.</summary>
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

    /// <summary>Time of the upload, in ticks.</summary>
    public string date => _block.date;
    public string saveGUID => _block.saveGUID;

    /// <summary>ID of the account to which the cloud copy belongs.</summary>
    public string cloudID => _block.cloudID;
    public List<CloudItemsData> cloudDatas => _block.cloudDatas;

    /// <summary>Whether the cloud copy is a complete save that can be restored.</summary>
    public bool IsWhole => SaveManager.IsValidSave(saveManagerData);

    public void Initialize() => CloudManager.Instance.Register(this);

    public (string Key, string Json) Serialize() => (nameof(CloudData), ToJson());

    /// <summary>
    /// Reads a copy of the village. The values by which players recognise their village are stored twice in it, so that damaged ones can be
    /// repaired.
    /// </summary>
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

    /// <summary>Updates the cloud copy from the local village, with the current time as its date.</summary>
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
        var now = NTimeManager.CurrentTime; // the time is read only once, because a second reading would be later
        _block.date = now.Ticks.ToString(CultureInfo.InvariantCulture);
        Log.Info(" - UploadLocalDataToCloud, SaveDate: " + date);
        SaveManager.SetPersistentVariable("System", "SaveDate", now);
        SaveManager.SetPersistentVariable("System", "Hash", saveGUID);
        LocalData.Instance.ReloadData(); // after this call, the values contain the new date
        _block.cloudDatas = LocalData.Instance.localDatas;
        // otherwise the cloud copy would not contain its own date, and the player would have to choose a village at every start
        SaveManager.SerializeAll();
        return _block.saveManagerData = SaveManager.MakeBackup();
    }

    /// <summary>
    /// Compares the cloud copy with the local village. If their dates or all their values are equal, the local village stays. Otherwise the
    /// player has to choose, even if one of them is newer.
    /// </summary>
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

    /// <summary>Deletes all preferences, and starts a new save.</summary>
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

    /// <summary>Clears the cloud copy, so that it can't be taken for a village of the next player.</summary>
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
