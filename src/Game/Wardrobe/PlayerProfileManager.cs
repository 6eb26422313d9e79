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

    public void SavePlayerprofile() => _profile.Save();

    protected override void OnCreated()
    {
        if (Instance == this) Owner.KeepAcrossScenes();
        else Owner.Destroy();
    }

    protected override void OnStarted() => Initialize();
}
