namespace Fernhallow;

/// <summary>State of a neighbour. The numbers are saved.</summary>
public enum CharacterState
{
    None = -1,
    AskingRequest = 0,
    DoingRequest = 1,
    OnCooldown = 2,
    NeedsRest = 3,
    Resting = 4,
    ClaimCoin = 5,
    GoingToRequest = 6,
    Photo = 101,
    Pet = 102,
    BuildClotheStore = 201,
    BuildDailyTasks = 202,
    BuildStyleStore = 203,
    BuildResourceUpgrade = 204,
}

/// <summary>Saved piece of clothing that a figure wears, with the name of its category.</summary>
public sealed class CharacterClothesData
{
    [Saved] private string _ClothesID = "";
    [Saved] private string _ClothesCategory = "";

    public CharacterClothesData() { }

    public CharacterClothesData(string clothesId, string category) => (_ClothesID, _ClothesCategory) = (clothesId, category);

    public string ClothesID { get => _ClothesID; set => _ClothesID = value; }

    public string ClothesCategory { get => _ClothesCategory; set => _ClothesCategory = value; }
}

/// <summary>Saved record of a neighbour. The order of the fields is part of the save format.</summary>
public sealed class ForestCharacter
{
    public string ID = "";
    public string Name = "";
    public string CurrentBuildingID = "";
    public string FinishTaskDate = "";
    public float TaskTime;
    public int RemainingRequestsToDo;
    public int CurrentCharacterState = (int)CharacterState.None;
    public Vector3Int BuildingCoords;
    public int CoinsToClaim;
    public List<CharacterClothesData> ClothesData = [];

    public ForestCharacter() { }

    public ForestCharacter(string id, string name, string buildingId)
    {
        (ID, Name, CurrentBuildingID) = (id, name, buildingId);
        FinishTaskDate = NumberText.Of(VedadoTime.Now);
        RemainingRequestsToDo = CalculateRemainingRequestBase();
    }

    /// <summary>Number of tasks after which a rested neighbour is tired.</summary>
    public static int CalculateRemainingRequestBase() =>
        BalanceManager.Instance.GetCharactersBalance()
            .GetCharacterRemainingTasks(CharactersManager.Instance?.CurrentCharactersNumber() ?? 0);

    /// <summary>Name of the neighbour as it is displayed, with special characters escaped.</summary>
    public string DisplayName => SpeakerNames.Escape(Name);

    public CharactersData? CharacterData() => CharactersManager.Instance?.GetCharacterDataByID(ID);

    public string GetCurrentRequestID() => CurrentBuildingID;

    /// <summary>Copies all values that can change from another record of the same neighbour.</summary>
    internal void TakeOver(ForestCharacter other)
    {
        (Name, CurrentBuildingID, ClothesData) = (other.Name, other.CurrentBuildingID, other.ClothesData);
        (TaskTime, FinishTaskDate, CoinsToClaim) = (other.TaskTime, other.FinishTaskDate, other.CoinsToClaim);
        (RemainingRequestsToDo, CurrentCharacterState) = (other.RemainingRequestsToDo, other.CurrentCharacterState);
    }
}

/// <summary>Two lists of saved records: the neighbours that live in the village, and all neighbours that were ever invited.</summary>
public sealed class CharactersSavedData
{
    public int currentCapacity;
    public List<ForestCharacter> savedCharacters = [];
    public List<ForestCharacter> unlockedCharacters = [];

    public bool HasUnlockedCharacter(string characterID) => unlockedCharacters.Exists(c => c.ID == characterID);

    public void AddCharacter(ForestCharacter character) => savedCharacters.Add(character);

    public void AddUnlockedCharacter(ForestCharacter character) => unlockedCharacters.Add(character);
}
