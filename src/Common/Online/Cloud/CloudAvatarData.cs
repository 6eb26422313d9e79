namespace Fernhallow;

/// <summary>
/// The player's figure and clothes. They are uploaded separately from the save, so that other programs can show the figure.
/// </summary>
public sealed class CloudAvatarData : Singleton<CloudAvatarData>, IDataCloud
{
    private List<CloudAvatarItemData> _avatarDatas = [];

    public List<CloudAvatarItemData> avatarDatas { get => _avatarDatas; init => _avatarDatas = value; }

    public void Initialize() => CloudManager.Instance.Register(this);

    public (string Key, string Json) Serialize() => (nameof(CloudAvatarData), ToJson());

    public void Deserialize(string json) => _avatarDatas = RecordJson.Read<Block>(json)?.avatarDatas ?? _avatarDatas;

    public string ToJson() => RecordJson.Write(new Block { avatarDatas = _avatarDatas });

    public void ClearData() => _avatarDatas.Clear();

    /// <summary>Reads the current values from the save.</summary>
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
