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
    private static readonly ResetAtRestart _reset = new(() => _instance = null);

    private static PlayerProfileManager? _instance;

    private readonly SavedRecord<PlayerProfileSaveData> _profile = new("361e7e40-cd84-46e9-b945-9a92cecdb3f8", static () => new());

    public static PlayerProfileManager Instance
    {
        get
        {
            if (_instance.Alive()) return _instance;
            _instance = Scenes.Find<PlayerProfileManager>();
            if (_instance == null) Scenes.Add(new SceneObject(nameof(PlayerProfileManager)) { Components = { (_instance = new PlayerProfileManager()) } });
            return _instance;
        }
    }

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
        if (_instance.Alive() && _instance != this)
        {
            Owner.Destroy();
            return;
        }
        _instance = this;
        Owner.KeepAcrossScenes();
    }

    protected override void OnStarted() => Initialize();
}
