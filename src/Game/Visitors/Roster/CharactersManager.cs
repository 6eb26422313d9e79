/*
 * Keeps the saved record of the village's visitors and its capacity, and raises events when either
 * grows. A placed building brings its guest through UnlockNewCharacter, and coins buy places
 * through IncreaseMaxCapacity. Both change the record in memory first, then save it, then raise
 * their event, so a listener finds the new state already stored. The lookups read the same record.
 */
namespace Fernhallow.Visitors;

/// <summary>Who lives in the village.</summary>
[Seam("the visitors themselves: until they come, a building only remembers whom it would bring")]
public sealed class CharactersManager : ManagerBase
{
    /// <summary>
    /// Read while the manager is being constructed, so CurrencyManager.Instance must exist before
    /// that.
    /// </summary>
    private readonly CurrencyData _CurrencyData = CurrencyManager.Instance.CurrencyData;
    private readonly SavedRecord<CharactersSavedData> _saved;

    /// <summary>
    /// The lambda reads BaseCapacity when it is called, not here, so a _CapacityController set in
    /// an object initializer counts if the record is first made after that.
    /// </summary>
    public CharactersManager() =>
        _saved = new("cb97373d-dcc8-4ddb-b847-310be078b83e", () => new CharactersSavedData { currentCapacity = _CapacityController.BaseCapacity });

    /// <summary>There before any start hook runs, when the scene has one.</summary>
    public static CharactersManager? Instance => Scenes.The<CharactersManager>();

    public event Action? OnCapacityChange;
    public event Action<ForestCharacter>? OnCharacterUnlocked;

    public CharacterCapacityData _CapacityController { get; init; } = new();

    public CharactersDatabase Database => field ??= Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!;

    public CharactersSavedData SavedData => _saved.Value;

    /// <summary>
    /// This is the record's own list and no copy, so it changes under whoever is looping over it
    /// when a guest arrives.
    /// </summary>
    public IReadOnlyList<ForestCharacter> CurrentCharacters => SavedData.savedCharacters;

    public int CurrentCharactersNumber() => SavedData.savedCharacters.Count;

    public bool HasUnlockedCharacter(string characterID) => SavedData.HasUnlockedCharacter(characterID);

    public CharactersData GetCharacterDataByID(string id) => Database.GetCharacterByID(id);

    /// <summary>
    /// The assignment happens inside the comparison: character is null exactly when the result is
    /// false.
    /// </summary>
    public bool GetCharacterById(string characterID, out ForestCharacter? character) =>
        (character = SavedData.savedCharacters.Find(c => c.ID == characterID)) != null;

    /// <summary>Invites the visitor that a building brings, once.</summary>
    public void UnlockNewCharacter(PlaceableObject placedBuilding)
    {
        // Leaves without a trace when the data is no BuildingData, when the building brings
        // nobody, or when the guest was unlocked before. A second building with the same guest
        // therefore adds no twin.
        if ((placedBuilding.MySaveData.Data as BuildingData)?.CharacterToGive is not { } guest || HasUnlockedCharacter(guest.ID)) return;
        var character = new ForestCharacter(guest.ID, guest.DefaultName, placedBuilding.MySaveData.DataId);
        SavedData.AddCharacter(character);
        // The check above asks for unlocked characters, so without this entry the next such
        // building would invite the guest again.
        SavedData.AddUnlockedCharacter(character);
        SaveData();
        OnCharacterUnlocked.Raise(character);
    }

    /// <summary>Buys one more place.</summary>
    public void IncreaseMaxCapacity()
    {
        var price = _CapacityController.PriceToIncreaseCapacity;
        if (!_CurrencyData.HasEnoughCoins(price)) return;
        _CurrencyData.AddCoins(-price);
        if (_CapacityController.MaximumCapacity >= SavedData.currentCapacity) SavedData.currentCapacity++;
        SaveData();
        OnCapacityChange.Raise();
    }

    public void SaveData()
    {
        Log.Info("Save Characters Data");
        _saved.Save();
    }

    protected override void OnStarted()
    {
        MainSceneController.WhenReady(this, () =>
        {
            // Asked for before loading is reported as finished, and not until the main scene is
            // ready.
            GameContent.Prepare("figures"); // somebody may come any moment
            RaiseFinishLoading();
        });
    }
}
