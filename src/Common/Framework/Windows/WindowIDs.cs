/*
 * Names the strings by which MenuController finds a window. Its Register method files each window
 * in a dictionary under the window's ID, and the lookup compares the whole string, case included.
 * A value here must therefore equal the ID set on the window; otherwise GetWindowByID logs an
 * error and returns null, and nothing is shown.
 */
namespace Fernhallow;

/// <summary>Ids by which windows are shown.</summary>
public static class WindowIDs
{
    /// <summary>
    /// MenuController.OnBack shows this window when the back key arrives while no window is open
    /// and the game state allows LeaveGame.
    /// </summary>
    public const string QUIT_GAME_WINDOW_ID = "QuitGame";
    public const string BUILDING_STORE_WINDOW_ID = "StoreUI";
    public const string CHARACTER_BFD_WINDOW_ID = "CharacterBFD";
    public const string PLACING_BUILDING_WINDOW_ID = "PlacingBuilding";
    public const string FINAL_MESSAGE_WINDOW_ID = "ThanksBetaUI";
    public const string CLOTHES_INVENTORY_WINDOW_ID = "ClothesInventoryUI";
    public const string CLOTHES_SUITCASE_WINDOW_ID = "SuitcaseCanvas";
    public const string EXPAND_FOREST_WINDOW_ID = "ExpandForest";
    public const string SUITCASE_BFD_WINDOW_ID = "SuiteCaseBFDCanvas";
    public const string CHANGE_NAME_WINDOW_ID = "AnimalName";
    public const string SCREENSHOT_WINDOW_ID = "ScreenshotUI";
    public const string MENU_WINDOW_ID = "Menu";
    public const string SETTINGS_WINDOW_ID = "Settings";
    public const string CREDITS_WINDOW_ID = "Credits";
    public const string SAFECODES_WINDOW_ID = "SafeCodes";
    public const string LANGUAGES_WINDOW_ID = "Languages";
    public const string SHARE_PREVIEW_WINDOW_ID = "SharePreview";
    public const string DAILY_TASKS_WINDOW_ID = "DailyTasks";
    public const string CONFIRM_PURCHASE_WINDOW_ID = "ConfirmPurchase";
    public const string GEM_STORE_WINDOW_ID = "GemUI";
    public const string DAILY_REWARD_WINDOW_ID = "DailyRewards";
    public const string CHAR_CUSTOMIZATION_WINDOW_ID = "CharCustomization";
    /// <summary>
    /// Equals CHAR_CUSTOMIZATION_WINDOW_ID, so both constants find the same window, and
    /// IsWindowShowing gives the same answer for either.
    /// </summary>
    public const string LOOKS_STORE_WINDOW_ID = "CharCustomization";
    public const string SAFEBOX_WINDOW_ID = "SafeBox";
    public const string GAMEPLAY_TIP_WINDOW_ID = "GameplayTip";
    public const string RESOURCE_UPGRADE_WINDOW_ID = "ResourcesUpgrade";
    public const string CONSTELLATIONS_WINDOW_ID = "Constellations";
    public const string CONSTELLATIONS_QUIZ_WINDOW_ID = "ConstellationsQuiz";
}
