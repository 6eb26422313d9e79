namespace Fernhallow;

/// <summary>The player's figure and wardrobe, apart from the rest of the save, for whoever wants to show them.</summary>
public sealed class CloudAvatarData : Singleton<CloudAvatarData>, IDataCloud
{
    private List<CloudAvatarItemData> _avatarDatas = [];

    public List<CloudAvatarItemData> avatarDatas { get => _avatarDatas; init => _avatarDatas = value; }

    public void Initialize() => CloudManager.Instance.Register(this);

    public (string Key, string Json) Serialize() => (nameof(CloudAvatarData), ToJson());

    public void Deserialize(string json) => _avatarDatas = RecordJson.Read<Block>(json)?.avatarDatas ?? _avatarDatas;

    public string ToJson() => RecordJson.Write(new Block { avatarDatas = _avatarDatas });

    public void ClearData() => _avatarDatas.Clear();

    /// <summary>Reads the values as the save has them now.</summary>
    public void GetAvatar()
    {
        foreach (var item in _avatarDatas)
        {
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

    protected override void OnDisabled() => GetAvatar();

    private sealed class Block
    {
        public List<CloudAvatarItemData> avatarDatas = [];
    }
}
