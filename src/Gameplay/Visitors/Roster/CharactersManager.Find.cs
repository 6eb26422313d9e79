/*
 * Looks up neighbours in two lists: the saved records, and the figures that stand in the village.
 * A neighbour can have a record without a figure, for example between UnlockNewCharacter and
 * MakeNewCharacterAppear, so a match in one list doesn't prove a match in the other. Further
 * queries read fixed data about animals, natures and star signs.
 */
namespace Fernhallow;

/// <summary>Queries about the neighbours of the village.</summary>
public sealed partial class CharactersManager
{
    /// <summary>
    /// An unknown id yields the first animal, so compare the returned ID with the requested one
    /// where that matters, as OnNameChange does.
    /// </summary>
    public CharactersData GetCharacterDataByID(string id) => Database.GetCharacterByID(id);

    public CharacterRequest? GetCharacterRequestByID(string id) => CharactersInScene.Find(c => c.CharacterID == id);

    public bool GetCharacterById(string characterID, out ForestCharacter? character) =>
        (character = SavedData.savedCharacters.Find(c => c.ID == characterID)) != null;

    public bool GetCharactersById(string characterID, out List<ForestCharacter> characters) =>
        (characters = SavedData.savedCharacters.FindAll(c => c.ID == characterID)).Count > 0;

    /// <summary>Returns null if there is no such character trait.</summary>
    public Nature? GetNatureByType(NatureTypes natureType) => _NaturesAndSignsData.Natures.ElementAtOrDefault((int)natureType);

    public string? GetConstellationNameByType(ConstellationTypes type) => Find(type, "No constellation found for type: {0}") is { } sign
        ? Localization.Get(sign.NameKey) : null;

    public ConstellationData? GetConstellationDataByType(ConstellationTypes type) =>
        Find(type, "No constellation data found for type: {0}");

    /// <summary>
    /// FindAll builds a new list, so a caller can change the neighbours' states while looping over
    /// the result.
    /// </summary>
    public List<CharacterRequest> GetAllCharactersNeedingRest() =>
        CharactersInScene.FindAll(static c => c.State == CharacterState.NeedsRest);

    public List<CharacterRequest> GetAllCharactersResting() => CharactersInScene.FindAll(static c => c.State == CharacterState.Resting);

    /// <summary>
    /// The saved records hold the state as an int, hence the cast.
    /// </summary>
    public bool IsCharacterAskingRequest(CharacterState requestState) =>
        SavedData.savedCharacters.Exists(c => c.CurrentCharacterState == (int)requestState);

    /// <summary>Returns the id of the building where the neighbour works or rests, or an empty string.</summary>
    public string FindBuildingIDFromCharacter(CharactersData characterData) =>
        GetCharacterById(characterData.ID, out var character) ? character!.CurrentBuildingID : "";

    /// <summary>
    /// Logs the complaint, with {0} replaced by the type, and returns null if the type has no data.
    /// </summary>
    private ConstellationData? Find(ConstellationTypes type, string complaint)
    {
        var sign = _NaturesAndSignsData.Constellations.FirstOrDefault(m => m.ConstellationType == type)?.ConstellationData;
        if (sign == null) Log.Error(complaint.Replace("{0}", type.ToString(), StringComparison.Ordinal));
        return sign;
    }
}
