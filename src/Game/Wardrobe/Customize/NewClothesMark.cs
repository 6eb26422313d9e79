/*
 * Shows or hides a mark as the clothes inventory reports new pieces.
 */
namespace Fernhallow.Wardrobe;

/// <summary>Tells that there is something new among the clothes.</summary>
internal sealed class NewClothesMark : Component
{
    internal required SceneObject Mark { get; init; }

    protected override void OnEnabled()
    {
        Listen(() => ClothesInventoryController.NewClothesDiscovered += Show,
            () => ClothesInventoryController.NewClothesDiscovered -= Show);
        // The event tells of later changes, so the present state is asked for whenever this is
        // enabled.
        Show(ClothesInventoryController.Instance.HasNewClothesInInventory());
    }

    private void Show(bool isNew) => Mark.Active = isNew;
}
