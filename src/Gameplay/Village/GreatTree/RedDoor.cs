namespace Fernhallow;

/// <summary>Red door in the great tree. A tap on it opens the window for secret words, as the menu does.</summary>
internal sealed class RedDoor : Component, ITapped
{
    /// <summary>Lower left and upper right corner of the door in the tree's drawing, in pixels.</summary>
    private static readonly (Vector2 Low, Vector2 High) _frame = (new Vector2(266, 644), new Vector2(368, 504));

    public required VadoTreeBuilding Tree { get; init; }

    /// <summary>
    /// Opens the window, but only while the tree is waiting. When the tree is ready, a tap anywhere on it claims the coins. The tap that
    /// ends a dialogue is ignored, too.
    /// </summary>
    public void OnTapped(Pointer pointer)
    {
        if (Tree.State != VadoTreeStates.Waiting || !GameStates.Allows(PlayerAction.UseFeature)
            || !GameStates.CanInterruptFor(null)) return;
        if (!Place.Contains(At(pointer.PressPosition))) return;
        MenuController.Instance.ShowWindow(WindowIDs.SAFECODES_WINDOW_ID, hideOtherWindows: true);
    }

    /// <summary>Bounds of the door in world coordinates.</summary>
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
