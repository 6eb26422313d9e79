namespace Fernhallow;

/// <summary>Saved: the player's name, and the ids of the looks that were chosen.</summary>
public sealed class PlayerProfileSaveData
{
    public string playerName = "Player";
    public string avatarSkinColor = "DefaultSkinColor";
    public string avatarHairColor = "DefaultHairColor";
}

/// <summary>A look was put on a profile.</summary>
public delegate void PlayerLookEventDelegate(AvatarLookData lookData, PlayerProfileSaveData profile);

/// <summary>Keeps the player's profile: a record to work on, which is saved only on demand.</summary>
public sealed class PlayerProfileManager : ManagerBase
{
    internal const string RecordId = "361e7e40-cd84-46e9-b945-9a92cecdb3f8";

    private readonly PersistentVariable<PlayerProfileSaveData> _mainPlayerProfilePersistant =
        new(RecordId, "User", "PlayerProfile");

    public event PlayerLookEventDelegate? OnPlayerLookChanged;

    public static PlayerProfileManager Instance => Scenes.TheOrNew<PlayerProfileManager>();

    /// <summary>What is worked on.</summary>
    public PlayerProfileSaveData MainPlayerProfile { get; set; } = new();

    /// <summary>What is saved: a copy each time. Whoever asks first saves a newcomer's.</summary>
    public PlayerProfileSaveData savedMainPlayerProfile
    {
        get => _mainPlayerProfilePersistant.Value ?? (savedMainPlayerProfile = new());
        set => _mainPlayerProfilePersistant.Value = value;
    }

    public override void Initialize()
    {
        if (Initialized) return;
        base.Initialize();
        MainPlayerProfile = savedMainPlayerProfile;
        Listen<Action<AvatarLookData>>(Follow, static l => AvatarManager.OnLooksUpdate += l, static l => AvatarManager.OnLooksUpdate -= l);
        RaiseFinishLoading();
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
        OnPlayerLookChanged.Raise(l => l(lookData, MainPlayerProfile));
    }

    /// <summary>Nothing to do: clothes hang in the avatar's own record.</summary>
    public void ChangeAvatarClothes() { }

    public void SavePlayerprofile() => savedMainPlayerProfile = MainPlayerProfile;

    protected override void OnCreated()
    {
        if (Instance == this) Owner.KeepAcrossScenes();
        else Owner.Destroy();
    }

    protected override void OnStarted() => Initialize();

    /// <summary>Whatever colours the player's own figure is given, in the wardrobe or out of a box.</summary>
    private void Follow(AvatarLookData look)
    {
        if (look.LookType is not (AvatarLookType.SkinColor or AvatarLookType.HairColor)) return;
        ChangeAvatarLook(look);
        SavePlayerprofile();
    }
}
