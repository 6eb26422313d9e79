/*
 * Copies a few values out of the save into a list that can be sent to the cloud as JSON. OnEnabled
 * registers the object with CloudManager and fills the list; Serialize and Deserialize then carry
 * it out and in.
 */
namespace Fernhallow.Online;

/// <summary>The player's figure and wardrobe, apart from the rest of the save, for whoever wants to show them.</summary>
public sealed class CloudAvatarData : Framework.Singleton<CloudAvatarData>, IDataCloud
{
    /// <summary>
    /// The ids pick the variables in the save; the values stay unset until GetAvatar looks them up.
    /// </summary>
    private List<CloudAvatarItemData> _avatarDatas =
    [
        new() { itemGUID = "bc9b12e5-c85b-44d1-bad2-cc439a4fbb65" },
        new() { itemGUID = "361e7e40-cd84-46e9-b945-9a92cecdb3f8" },
        new() { itemGUID = "70a39943-d440-42a7-9795-645404db9f14" },
        new() { itemGUID = "3047661a-f00a-404c-93f1-b04ceeac611f" },
    ];

    public List<CloudAvatarItemData> avatarDatas => _avatarDatas;

    public void Initialize() => CloudManager.Instance.Register(this);

    public (string Key, string Json) Serialize() => (nameof(CloudAvatarData), ToJson());

    /// <summary>
    /// If nothing can be read from the text, the present list stays.
    /// </summary>
    public void Deserialize(string json) => _avatarDatas = RecordJson.Read<Block>(json)?.avatarDatas ?? _avatarDatas;

    public string ToJson() => RecordJson.Write(new Block { avatarDatas = _avatarDatas });

    public void ClearData() => _avatarDatas.Clear();

    /// <summary>Reads the values as the save has them now.</summary>
    public void GetAvatar()
    {
        foreach (var item in _avatarDatas)
        {
            // A malformed id or an absent variable clears the value, so that no stale one remains.
            var variable = Guid.TryParse(item.itemGUID, out var id) ? SaveManager.GetPersistentVariableBase(id) : null;
            item.value = variable?.Value ?? "";
        }
    }

    public string GetAvatars() => string.Join('\n', _avatarDatas);

    public override string ToString() => GetAvatars();

    protected override void OnEnabled()
    {
        Initialize();
        GetAvatar();
    }

    /// <summary>
    /// Read once more, to catch what changed since enabling.
    /// </summary>
    protected override void OnDisabled() => GetAvatar();

    private sealed class Block
    {
        public List<CloudAvatarItemData> avatarDatas = [];
    }
}
