namespace Fernhallow;

/// <summary>
/// Sign with the price of an area. It appears in the next area for sale. A tap on it opens the window that sells the area
/// (<see cref="ExpandForestUI"/>).
/// </summary>
public sealed class AreaSign : Component, ITapped, ILocalize
{
    private const float SecondsToRise = 0.4f;

    public required GridArea Area { get; init; }
    public required Label PriceText { get; init; }
    public required Image Currency { get; init; }

    /// <summary>Shakes the sign after a tap on closed land, to show the player how to open the land.</summary>
    internal static void DrawAttention()
    {
        if (!GameStates.Allows(PlayerAction.TapSign)) return;
        foreach (var sign in Scenes.FindAll<AreaSign>())
        {
            if (sign.Owner.Transform.Scale == Vector2.One && sign.Area.MySaveData.UnlockingState == UnlockingState.LOCKED)
                sign.Owner.Shake(7);
        }
    }

    public void OnTapped(Pointer pointer)
    {
        if (!GameStates.Allows(PlayerAction.TapSign)) return;
        if (Area.MySaveData.UnlockingState != UnlockingState.LOCKED) return; // the area is sold, and its sign is fading out
        MenuController.Instance.ShowWindow(WindowIDs.EXPAND_FOREST_WINDOW_ID, hideOtherWindows: true);
    }

    public void OnLocalize() => PriceText.Text = Area.Cost > 0 ? Numbers.Format(Area.Cost) : Localization.Get("GenericFree");

    protected override void OnCreated()
    {
        Owner.Transform.Scale = Vector2.Zero;
        Listen(Area, a => a.OnFinishInitialization += OnChanged, a => a.OnFinishInitialization -= OnChanged);
        Listen(() => ScreenshotUI.OnScreenshotEvent += OnPhotoMode, () => ScreenshotUI.OnScreenshotEvent -= OnPhotoMode);
        Listen(() => GridArea.OnAreaUnlockedStateUpdate += OnChanged, () => GridArea.OnAreaUnlockedStateUpdate -= OnChanged);
    }

    /// <summary>Hides the sign in photo mode, because a price would spoil the photo.</summary>
    private void OnPhotoMode(bool isPhotoMode) => Owner.Active = !isPhotoMode;

    private void OnChanged(GridArea changed)
    {
        var areas = GridController.Instance.GridAreas;
        // Areas are initialised in the order in which they are sold. So when the area of this sign is initialised, the states of all
        // earlier areas are known.
        var isNext = Area.IsInitialized && Area == areas.Find(static a => a.MySaveData.UnlockingState == UnlockingState.LOCKED);
        if (!isNext || Owner.Transform.Scale != Vector2.Zero) return;
        Localization.Instance.AddOnLocalizeEvent(this);
        Currency.Sprite = Sprites.Get(Area.Currency == CurrencyType.Gems ? "icon-gem" : "icon-coin");
        Currency.Owner.Active = Area.Cost > 0;
        Owner.Transform.ScaleTo(Vector2.One, SecondsToRise, delay: 0.1f).With(Ease.OutBack);
    }
}
