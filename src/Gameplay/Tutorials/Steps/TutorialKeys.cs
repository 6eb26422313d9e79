/*
 * Names the tutorial steps and the two flags saved for each; TutorialBlock joins a flag's name and
 * a step's number into a save key.
 */
namespace Fernhallow;

/// <summary>Tutorial steps. The numbers are saved and don't describe an order.</summary>
public enum TutorialKeys
{
    /// <summary>
    /// As a prerequisite, lets a step start without another being finished.
    /// </summary>
    None = 0,
    InitialCinematic = 4747,
    CleanVado = 7182,
    BuyTaskBuilding = 6263,
    ClaimNewCharacter = 8110,
    NewCharacterRequest = 6493,
    ClaimResourceCoins = 6392,
    ForestDialog = 8738,
    BuyRestingBuilding = 4729,
    CharacterRestingRequest = 9171,
    RestRewardDialogue = 2672,
    ClaimTreeAcorns = 5207,
    FinalMessage = 4460,
    ClickClothingBuilding = 2243,
    DressRoza = 9608,
    CatDialogue = 1857,
    ClickDailyTasksBuilding = 6448,
    ClaimTutorialDailyTask = 6560,
    UpgradeResourceFirstDialogue = 1280,
    ClickResourceUpgradeBuilding = 4868,
    UpgradeResource = 7116,
    UpgradeResourceFinalDialogue = 2987,
    CarrotBuildingDialogue = 1016,
}

/// <summary>
/// The member names are saved too: InitialCinematic uses Triggered_4747 and Finished_4747, so
/// renaming a member loses stored progress. FirstPlay spells out the "Finished_" prefix itself.
/// </summary>
public enum TutorialBlockStateType
{
    Triggered,
    Finished,
}
