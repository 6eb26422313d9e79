namespace Fernhallow;

/// <summary>Saved profile with the player's name, and the ids of the chosen skin and hair colours.</summary>
public sealed class PlayerProfileSaveData
{
    public string playerName = "Player";
    public string avatarSkinColor = "DefaultSkinColor";
    public string avatarHairColor = "DefaultHairColor";
}

/// <summary>Handles a look that was changed in a profile.</summary>
public delegate void PlayerLookEventDelegate(AvatarLookData lookData, PlayerProfileSaveData profile);

/// <summary>Manages the player's profile. Changes are not saved until <see cref="SavePlayerprofile"/> is called.</summary>
public sealed class PlayerProfileManager : ManagerBase
{
    internal const string RecordId = "361e7e40-cd84-46e9-b945-9a92cecdb3f8";

    private readonly PersistentVariable<PlayerProfileSaveData> _mainPlayerProfilePersistant =
        new(RecordId, "User", "PlayerProfile");

    public event PlayerLookEventDelegate? OnPlayerLookChanged;

    public static PlayerProfileManager Instance => Scenes.TheOrNew<PlayerProfileManager>();

    /// <summary>Current profile, which may have unsaved changes.</summary>
    public PlayerProfileSaveData MainPlayerProfile { get; set; } = new();

    /// <summary>Saved profile. Each call returns a new copy. If there is no saved profile, a default one is saved first.</summary>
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
        Listen<Action<AvatarLookData>>(SaveLook, static l => AvatarManager.OnLooksUpdate += l, static l =>
            AvatarManager.OnLooksUpdate -= l);
        RaiseFinishLoading();
    }

    /// <summary>
    /// Changes the skin or hair colour in the profile. Other looks are not part of it. Call <see cref="SavePlayerprofile"/> to save the
    /// change.
    /// </summary>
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

    /// <summary>Does nothing. <see cref="AvatarManager"/> saves the clothes of the player's figure.</summary>
    public void ChangeAvatarClothes() { }

    public void SavePlayerprofile() => savedMainPlayerProfile = MainPlayerProfile;

    protected override void OnCreated()
    {
        if (Instance == this) Owner.KeepAcrossScenes();
        else Owner.Destroy();
    }

    protected override void OnStarted() => Initialize();

    /// <summary>Saves the new skin or hair colour whenever the player's figure changes.</summary>
    private void SaveLook(AvatarLookData look)
    {
        if (look.LookType is not (AvatarLookType.SkinColor or AvatarLookType.HairColor)) return;
        ChangeAvatarLook(look);
        SavePlayerprofile();
    }
}
