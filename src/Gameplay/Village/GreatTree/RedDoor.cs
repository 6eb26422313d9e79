namespace Fernhallow;

/// <summary>The red door in the great tree. Whoever has heard a word for it knocks there, and not only in the menu.</summary>
internal sealed class RedDoor : Component, ITapped
{
    /// <summary>Its lower left and upper right corner in the tree's drawing.</summary>
    private static readonly (Vector2 Low, Vector2 High) _frame = (new Vector2(266, 644), new Vector2(368, 504));

    public required VadoTreeBuilding Tree { get; init; }

    /// <summary>Coins come first: a tree that has some gives them wherever it is tapped. The last tap of a talk is no knock.</summary>
    public void OnTapped(Pointer pointer)
    {
        if (Tree.State != VadoTreeStates.Waiting || !GameStates.Allows(PlayerAction.UseFeature)
            || !GameStates.CanInterruptFor(null)) return;
        if (!Place.Contains(At(pointer.PressPosition))) return;
        MenuController.Instance.ShowWindow(WindowIDs.SAFECODES_WINDOW_ID, hideOtherWindows: true);
    }

    /// <summary>In the world, as the tree stands now.</summary>
    internal RectF Place
    {
        get
        {
            var (picture, foot) = (Sprites.Get("great-tree"), Owner.Get<BuildingView>()!.Body.Transform.WorldPosition);
            return new RectF(foot + picture.ToLocal(_frame.Low), foot + picture.ToLocal(_frame.High));
        }
    }

    private Vector2 At(Vector2 screen) =>
        Camera.Main!.ToWorld(screen, Owner.Transform.WorldDepth - Camera.Main.Owner.Transform.WorldDepth);
}
