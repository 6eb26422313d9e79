/*
 * Passes looks and clothes on to the two controllers that apply them to the figure. The Setup
 * methods apply a whole set at once, while single changes arrive through the static events of
 * AvatarManager, which OnCreated connects to OnLook and OnClothes. The listener for the player's
 * profile only writes a log entry.
 */
namespace Fernhallow;

/// <summary>Applies the saved looks and clothes to the player's figure, and updates them after every change.</summary>
public sealed class AvatarController : Component
{
    public AvatarLookController avatarLookController => field ??= Require<AvatarLookController>();
    public CharacterClothesController characterClothesController => field ??= Require<CharacterClothesController>();

    /// <summary>Applies the looks. If a value is null, the figure keeps its current look.</summary>
    public void SetupAvatarLook(AvatarHairStyleData? hairStyle, AvatarHairColorData? hairColor, AvatarSkinColorData? skinColor)
    {
        foreach (var look in (ReadOnlySpan<AvatarLookData?>)[hairStyle, hairColor, skinColor])
        {
            if (look != null) avatarLookController.SetLookData(look);
        }
    }

    public void SetupAvatarClothes(List<CharacterClothesData> characterClothes)
    {
        // Runs before the loop, because the loop parses the category of each entry.
        CharacterClothesController.CorrectCategories(characterClothes);
        foreach (var clothes in characterClothes)
        {
            // An entry whose text can't be parsed as a category is skipped, and the others are
            // still applied. Upper and lower case matter.
            if (Enum.TryParse<ClothesCategoryType>(clothes.ClothesCategory, out var category))
                characterClothesController.ApplyClothesByCategory(category, clothes);
        }
    }

    protected override void OnCreated()
    {
        Listen<Action<AvatarLookData>>(OnLook, static l => AvatarManager.OnLooksUpdate += l, static l => AvatarManager.OnLooksUpdate -= l);
        Listen<Action<StoreClotheItemData, CharacterClothesData>>(
            OnClothes, static l => AvatarManager.OnClothesUpdate += l, static l => AvatarManager.OnClothesUpdate -= l);
    }

    protected override void OnEnabled() => Listen(Scenes.The<PlayerProfileManager>(), p => p.OnPlayerLookChanged += OnPlayerLookChanged,
        p => p.OnPlayerLookChanged -= OnPlayerLookChanged);

    private static void OnPlayerLookChanged(AvatarLookData look, PlayerProfileSaveData profile) =>
        Log.Info($"OnPlayerLookChanged, LookData: {look.Name}, looktype: {look.LookType}");

    private void OnLook(AvatarLookData look) => avatarLookController.SetLookData(look);

    /// <summary>
    /// Takes the category from the item, so unlike SetupAvatarClothes it has no text to parse.
    /// </summary>
    private void OnClothes(StoreClotheItemData item, CharacterClothesData clothes) =>
        characterClothesController.ApplyClothesByCategory(item.ClothesCategory, clothes);
}
