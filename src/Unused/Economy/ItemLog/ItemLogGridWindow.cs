namespace Fernhallow;

/// <summary>Window with pages that turn when the player swipes or taps an arrow. A marker shows the number of the visible page.</summary>
public abstract class ItemLogGridWindow<P, I,
    W> : ItemLogWindowCore where P : ItemLogPageCore<W, I> where I : ItemLogCore where W : ItemLogWindowCore
{
    private bool isInitialized;

    public List<P> pages { get; init; } = [];

    /// <summary>Places for the marker, one for each page. The marker moves to the place of the visible page.</summary>
    public List<SceneObject> PageCircles { get; init; } = [];

    public SceneObject? PageIndexToken { get; set; }
    public Button? leftArrow { get; set; }
    public Button? rightArrow { get; set; }

    public virtual void Configure()
    {
        if (isInitialized) return;
        isInitialized = true;
        foreach (var page in pages)
        {
            page.OnPageChanged += UpdatePageCounter;
            page.SetParentWindow((W)(ItemLogWindowCore)this);
        }
    }

    public void OnLeftArrow() => Turn(-1);

    public void OnRightArrow() => Turn(1);

    public virtual void UpdatePageCounter(int Page)
    {
        if (PageCircles.Count == 0 || PageIndexToken == null) return;
        PageIndexToken.Active = Page >= 0 && Page < PageCircles.Count;
        if (!PageIndexToken.Active) return;
        PageIndexToken.SetParent(PageCircles[Page], keepWorld: false);
        PageIndexToken.Transform.Position = Vector2.Zero;
    }

    protected override void OnCreated() => Configure();

    protected override void OnStarted()
    {
        leftArrow?.Clicked += OnLeftArrow;
        rightArrow?.Clicked += OnRightArrow;
    }

    private void Turn(int direction)
    {
        foreach (var page in pages)
        {
            page.ForceToPage(direction);
            page.DrawItems();
        }
    }
}
