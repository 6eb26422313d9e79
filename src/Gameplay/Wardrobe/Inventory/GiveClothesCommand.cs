namespace Fernhallow;

/// <summary>
/// Gives something to wear, once: its box opens when the story is over, and from then on it hangs in the wardrobe, whatever ends the game.
/// What follows, as far as "Else" or "End", is only told with the present, and never to whoever has the piece already.
/// </summary>
public sealed class GiveClothesCommand : ConditionCommand
{
    /// <summary>Its id in the tables of clothes.</summary>
    public string Piece { get; set; } = "";

    public override string Summary => Gift == null ? $"Error: No piece \"{Piece}\"" : Piece;

    public override Color ButtonColor => Color.Hex("#F2D1B0");

    private StoreClotheItemData? Gift => Resources.Load<ClothesInventoryDatabase>(ClothesInventoryDatabase.Path)!.GetClothesDataByID(Piece);

    public override bool Evaluate()
    {
        if (Gift is not { } gift) return false;
        if (Scenes.The<ClothesInventoryController>() is not { } wardrobe) return true; // where dialogues are only listened to
        if (wardrobe.Has(Piece)) return false;
        StoryMode.RunAfterStory(() =>
        {
            wardrobe.AddClothesToInventory(Piece, 1, NewClothes: true);
            VadoTreeBuilding.OpenGift(gift);
        });
        return true;
    }
}
