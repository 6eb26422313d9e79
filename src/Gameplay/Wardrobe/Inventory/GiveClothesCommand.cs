namespace Fernhallow;

/// <summary>
/// Dialogue command that gives the player a piece of clothing, unless the player already owns it. After the dialogue it is added to the
/// wardrobe and its box opens. The commands up to "Else" or "End" are only executed if the player gets the piece of clothing.
/// </summary>
public sealed class GiveClothesCommand : ConditionCommand
{
    /// <summary>Id of the piece of clothing in the tables of clothes.</summary>
    public string Piece { get; set; } = "";

    public override string Summary => Gift == null ? $"Error: No piece \"{Piece}\"" : Piece;

    public override Color ButtonColor => Color.Hex("#F2D1B0");

    private StoreClotheItemData? Gift => Resources.Load<ClothesInventoryDatabase>(ClothesInventoryDatabase.Path)!.GetClothesDataByID(Piece);

    public override bool Evaluate()
    {
        if (Gift is not { } gift) return false;
        // the gallery, which repeats old dialogues, has no wardrobe
        if (Scenes.The<ClothesInventoryController>() is not { } wardrobe) return true;
        if (wardrobe.Has(Piece)) return false;
        StoryMode.RunAfterStory(() =>
        {
            wardrobe.AddClothesToInventory(Piece, 1, NewClothes: true);
            VadoTreeBuilding.OpenGift(gift);
        });
        return true;
    }
}
