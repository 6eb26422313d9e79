/*
 * Keeps the figure's look ids, name and clothes, which the update methods overwrite one value at a
 * time.
 */
namespace Fernhallow;

/// <summary>Saved name, looks and clothes of the player's figure.</summary>
public sealed class AvatarSaveData
{
    public string SkinColor = "";
    public string HairStyle = "";
    public string HairColor = "";
    public string Name = "";
    public List<CharacterClothesData> AvatarClothes = [];

    public void UpdateAvatarLook(AvatarLookType lookType, string newLookID)
    {
        switch (lookType)
        {
            case AvatarLookType.SkinColor:
                SkinColor = newLookID;
                break;
            case AvatarLookType.HairColor:
                HairColor = newLookID;
                break;
            case AvatarLookType.HairStyle:
                HairStyle = newLookID;
                break;
        }
    }

    /// <summary>
    /// Changes the entry of a category that is already in the list and adds one only if none is
    /// found, so it never creates a second entry for a category.
    /// </summary>
    public void UpdateAvatarClothes(ClothesCategoryType clothesCategory, string newClothesID)
    {
        if (GetCharacterClothesDataByCategory(clothesCategory) is { } worn) worn.ClothesID = newClothesID;
        else AvatarClothes.Add(new CharacterClothesData(newClothesID, clothesCategory.ToString()));
    }

    public void UpdateName(string name) => Name = name;

    /// <summary>
    /// Matches by the name of the enum member, so entries stored under an old name are not found
    /// after a member is renamed.
    /// </summary>
    public CharacterClothesData? GetCharacterClothesDataByCategory(ClothesCategoryType category) =>
        AvatarClothes.Find(c => c.ClothesCategory == category.ToString());
}
