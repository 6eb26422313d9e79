namespace Fernhallow.Wardrobe;

/// <summary>Saved: the player's name, and the ids of the looks that were chosen.</summary>
public sealed class PlayerProfileSaveData
{
    public string playerName = "Player";
    public string avatarSkinColor = "DefaultSkinColor";
    public string avatarHairColor = "DefaultHairColor";
}

/// <summary>Keeps the player's profile.</summary>
public sealed class PlayerProfileManager : ManagerBase
{
    private readonly SavedRecord<PlayerProfileSaveData> _profile = new("361e7e40-cd84-46e9-b945-9a92cecdb3f8", static () => new());

    /// <summary>A look was put on the profile.</summary>
    public event Action<AvatarLookData, PlayerProfileSaveData>? OnPlayerLookChanged;

    public static PlayerProfileManager Instance => Scenes.TheOrNew<PlayerProfileManager>();

    public PlayerProfileSaveData MainPlayerProfile { get => _profile.Value; set => _profile.Value = value; }

    public PlayerProfileSaveData savedMainPlayerProfile { get => _profile.Value; set => _profile.Value = value; }

    public override void Initialize()
    {
        if (Initialized) return;
        base.Initialize();
        RaiseFinishLoading();
        FinishedLoading = true;
    }

    /// <summary>Skin and hair have a colour here, hair no style. It is saved with <see cref="SavePlayerprofile"/>.</summary>
    public void ChangeAvatarLook(AvatarLookData lookData)
    {
        Log.Info($"ChangeAvatarLook, LookData: {lookData.Name}, looktype: {lookData.LookType}");
        switch (lookData.LookType)
        {
            case AvatarLookType.SkinColor:
                MainPlayerProfile.avatarSkinColor = lookData.ID;
                break;
            case AvatarLookType.HairColor:
                MainPlayerProfile.avatarHairColor = lookData.ID;
                break;
            default:
                Log.Error($"Invalid LookType: {lookData.LookType} for LookData: {lookData.Name}");
                return;
        }
        OnPlayerLookChanged.Raise(lookData, MainPlayerProfile);
    }

    /// <summary>Nothing to do: clothes hang in the avatar's own record.</summary>
    public void ChangeAvatarClothes() { }

    public void SavePlayerprofile() => _profile.Save();

    protected override void OnCreated()
    {
        if (Instance == this) Owner.KeepAcrossScenes();
        else Owner.Destroy();
    }

    protected override void OnStarted() => Initialize();
}
