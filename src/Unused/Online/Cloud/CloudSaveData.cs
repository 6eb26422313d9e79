/*
 * Gathers the save's texts and lists in plain fields that start out empty rather than null.
 */
namespace Fernhallow;

/// <summary>All data that is sent to the cloud.</summary>
public sealed class CloudSaveData
{
    public string saveManagerData = "";
    public string date = "";
    public string saveGUID = "";
    public string cloudID = "";
    public List<CloudItemsData> cloudDatas = [];
    public List<CloudAvatarItemData> avatarDatas = [];

    /// <summary>
    /// Gives the texts in full, but only the number of entries for both lists.
    /// </summary>
    public override string ToString() =>
        $"{nameof(saveManagerData)}: {saveManagerData}, {nameof(date)}: {date}, {nameof(saveGUID)}: {saveGUID}, "
        + $"{nameof(cloudID)}: {cloudID}, {nameof(cloudDatas)}: {cloudDatas.Count}, {nameof(avatarDatas)}: {avatarDatas.Count}";
}
