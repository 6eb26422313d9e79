/*
 * Dresses and animates the figure in avatarCharacterGO from the IDs that an author picks, and
 * records the choices in the loaded properties. LoadLook sends each look through Load to the
 * AvatarLookController, while LoadClothing goes through the clothes database to the
 * CharacterClothesController. The components are looked up from the figure at each use, so the
 * figure can be set or exchanged later. Choices made before that are recorded but are not applied
 * to the new figure by themselves.
 */
namespace Fernhallow;

/// <summary>Shows authors the avatar with any look, clothes and animation.</summary>
public sealed class AvatarCharacterPreview : Component
{
    public string loadedHairStyleID { get; private set; } = "";
    public string loadedHairColorID { get; private set; } = "";
    public string loadedSkinColorID { get; private set; } = "";
    public string loadedClothingID { get; private set; } = "";
    public string loadedPantID { get; private set; } = "";
    public string loadedEyesID { get; private set; } = "";
    public string loadedHeadAccesoryID { get; private set; } = "";
    public AvatarHairStyleData? loadedHairStyleData { get; private set; }
    public AvatarHairColorData? loadedHairColorData { get; private set; }
    public AvatarSkinColorData? loadedSkinColorData { get; private set; }
    public List<CharacterClothesData> loadedClothesData { get; } = [];
    public string playingAnimationName { get; private set; } = "";

    public SceneObject? avatarCharacterGO { get; set; }
    public ClothesInventoryDatabase clothesInventoryDatabase { get; init; } =
        Resources.Load<ClothesInventoryDatabase>(ClothesInventoryDatabase.Path)!;

    /// <summary>
    /// Only a child that was found is kept; as long as the result is null, the next access searches
    /// again.
    /// </summary>
    public SceneObject? characterParent => field ??= Owner.Child("ParentAvatar");

    /// <summary>
    /// Takes the first animator that is found, even on an inactive object. The result is null if
    /// there is no figure or if it has no animator, and both animation methods rely on that.
    /// </summary>
    public Animator? avatarCharacterAnimator =>
    avatarCharacterGO?.GetBelow<Animator>(includeInactive: true) is [var first, ..] ? first : null;

    private CharacterClothesController? Clothes => avatarCharacterGO?.Get<CharacterClothesController>();

    /// <summary>Changes the look of the avatar. An empty ID keeps what the avatar has.</summary>
    public void LoadLook(string hairStyleID, string hairColorID, string skinColorID)
    {
        ClearLook();
        // The ID is stored while the argument is evaluated, before Load runs, so it is recorded
        // even if Load returns null.
        if (hairStyleID.Length > 0) loadedHairStyleData = Load<AvatarHairStyleData>(loadedHairStyleID = hairStyleID);
        if (hairColorID.Length > 0) loadedHairColorData = Load<AvatarHairColorData>(loadedHairColorID = hairColorID);
        if (skinColorID.Length > 0) loadedSkinColorData = Load<AvatarSkinColorData>(loadedSkinColorID = skinColorID);
    }

    /// <summary>Resets only the hair colour. The other parts of the look are replaced when the next look is loaded.</summary>
    public void ClearLook()
    {
        if (loadedHairColorData != null) (loadedHairColorID, loadedHairColorData) = ("", null);
    }

    public void LoadClothing(string clothingID, ClothesCategoryType category)
    {
        // The ID is recorded and applied in any case; the database lookup below only decides
        // whether loadedClothesData changes too.
        SaveClothes(category, clothingID);
        if (clothesInventoryDatabase.GetClothesDataByID(clothingID) is { } item)
            CharacterClothesController.ChangeClothesToCurrentList(loadedClothesData, item, out _, out _);
        // The category is needed twice: as the enum value for the controller and as text in the
        // clothes data, where Eyes1 becomes "Eyes1".
        Clothes?.ApplyClothesByCategory(category, new CharacterClothesData(clothingID, category.ToString()));
    }

    public void ClearClothing()
    {
        (loadedClothingID, loadedPantID) = ("", "");
        Clothes?.ClearClothes();
    }

    public void ClearPants()
    {
        loadedPantID = "";
        Clothes?.ClearPants();
    }

    public void ClearEyes()
    {
        loadedEyesID = "";
        Clothes?.ClearEyes();
    }

    public void ClearHeadAccesory()
    {
        loadedHeadAccesoryID = "";
        Clothes?.ClearHeadAccesory();
    }

    public void PlayAnimation(string name)
    {
        // Without an animator nothing is recorded either, so playingAnimationName names an
        // animation that was really passed to Play.
        if (avatarCharacterAnimator is not { } animator) return;
        // StopAnimation switches the animator off, so it has to be switched on again before it can
        // play.
        animator.Enabled = true;
        animator.Play(name);
        playingAnimationName = name;
    }

    public void StopAnimation()
    {
        avatarCharacterAnimator?.Enabled = false;
        playingAnimationName = "";
    }

    /// <summary>Puts a look on the avatar. Returns null if the ID belongs to another kind of look.</summary>
    private T? Load<T>(string id) where T : AvatarLookData
    {
        var look = AssetReferencesManager.Instance.GetAssetReference(id) as T;
        // A look of another kind has become null through the cast and is skipped here, so the
        // avatar keeps what it wears. Without a figure or controller the look is still returned,
        // and the caller stores it.
        if (look != null) avatarCharacterGO?.Get<AvatarLookController>()?.SetLookData(look);
        return look;
    }

    private void SaveClothes(ClothesCategoryType category, string id)
    {
        // Four categories have an ID of their own, so loading pants leaves the recorded body
        // clothes alone. For any other category no ID is recorded, although LoadClothing still
        // applies the item.
        if (category == ClothesCategoryType.Body_Clothes2) loadedClothingID = id;
        else if (category == ClothesCategoryType.Pants_Clothes1) loadedPantID = id;
        else if (category == ClothesCategoryType.Head_Accesory1) loadedHeadAccesoryID = id;
        else if (category == ClothesCategoryType.Eyes1) loadedEyesID = id;
    }
}
