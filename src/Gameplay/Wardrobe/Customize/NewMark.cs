namespace Fernhallow;

/// <summary>Shows a mark on a button while the player has new clothes or looks.</summary>
internal sealed class NewMark : Component
{
    internal required SceneObject Mark { get; init; }
    internal required Func<bool> IsNew { get; init; }

    internal void Show() => Mark.Active = IsNew();

    protected override void OnEnabled()
    {
        Listen(() => ClothesInventoryController.NewClothesDiscovered += OnClothes,
            () => ClothesInventoryController.NewClothesDiscovered -= OnClothes);
        Listen(() => LooksInventoryController.NewClothesDiscovered += Show,
            () => LooksInventoryController.NewClothesDiscovered -= Show);
        Show();
    }

    private void OnClothes(bool isNew) => Show();
}
