namespace Fernhallow;

/// <summary>
/// Page of a long list. Two pages are enough for any length: when the player has dragged a page out of the window, the page moves to the
/// other side and shows the next items.
/// </summary>
public abstract class ItemLogPageCore<W, I> : ItemLogPageBase where W : ItemLogWindowCore where I : ItemLogCore
{
    private const float Centered = 200;

    public ItemLogPageBase? LinkedPage { get; set; }

    public SceneObject SlotsParent { get; set; } = null!;

    /// <summary>
    /// Distance from the middle of the window at which the page moves to the other side. It has to be at least as large as
    /// <see cref="positionXOffset"/>.
    /// </summary>
    public float horizontalOffset { get; set; } = 1001;

    /// <summary>Distance between the two pages.</summary>
    public float positionXOffset { get; set; } = 1000;

    public W? ParentWindow { get; private set; }

    public IReadOnlyList<I> slots => field ??= SlotsParent.GetBelow<I>(includeInactive: true);

    public void SetParentWindow(W p) => ParentWindow = p;

    public override int PageLimit() => Math.Max(0, (TotalItems() - 1) / Math.Max(1, TotalSlots()));

    public virtual int TotalSlots() => slots.Count;

    public virtual int TotalItems() => ParentWindow?.TotalOrderedItems() ?? 0;

    public void ForceToPage(int Direction)
    {
        CurrentPage += Direction;
        if (ParentWindow != null) OnPageHasChenged(ParentWindow.mainPage);
    }

    /// <summary>Shows the items before or after those of <see cref="LinkedPage"/>.</summary>
    public virtual void MoveToPage(int Direction)
    {
        if (LinkedPage != null) CurrentPage = LinkedPage.CurrentPage + Direction;
        DrawItems();
    }

    public virtual void OnPageHasChenged(int i) { }

    public virtual void DrawItems()
    {
        var start = CurrentPage * slots.Count;
        for (var i = 0; i < slots.Count; i++)
        {
            if (start + i < TotalItems()) slots[i].Configure(i, start);
            else slots[i].DisableSlot();
        }
    }

    protected override void OnFixedStep()
    {
        var distance = FromMiddle();
        if (MathF.Abs(distance.X) > horizontalOffset && LinkedPage != null)
        {
            var side = distance.X > 0 ? -1 : 1;
            var place = Owner.Transform;
            place.Position = place.Position with { X = LinkedPage.Owner.Transform.Position.X + side * positionXOffset };
            MoveToPage(side);
            distance = FromMiddle();
        }
        if (ParentWindow == null || ParentWindow.mainPage == CurrentPage || distance.Length() >= Centered) return;
        ParentWindow.mainPage = CurrentPage;
        RaisePageChanged();
        OnPageHasChenged(CurrentPage);
    }

    private Vector2 FromMiddle() => Owner.Parent!.Parent!.Transform.ToLocal(Owner.Transform.WorldPosition);
}
