namespace Fernhallow;

/// <summary>Tabs of the wardrobe for the profile, the hair and each category of clothes.</summary>
public sealed class CharCharacteristicsTab : Component
{
    internal const int Hair = 2;
    internal const int UpperClothes = 3;

    private const int BottomClothes = 4;
    private const int Accessories = 5;

    public enum TabState
    {
        Selected,
        Deselected,
    }

    /// <summary>Object that a tab shows or hides.</summary>
    /// <param name="animateOnActivate">Whether the object grows to its full size when the player selects the tab. In
    /// <see cref="Tab.objectsToActivate"/>, such an object also becomes active when the player selects another tab.</param>
    public sealed record ActivatableObject(SceneObject gameObject, bool animateOnActivate);

    /// <summary>
    /// Tabs in this order: profile of the player's figure, profile of a neighbour, hair, upper clothes, lower clothes, accessories.
    /// </summary>
    public required IReadOnlyList<Tab> tabs { get; init; }

    public void OnTabClicked(Tab clicked)
    {
        Log.Info("OnTabClicked, clickedTab: ".SetColor("#5EC753") + clicked.name);
        foreach (var tab in tabs) tab.SetState(tab == clicked ? TabState.Selected : TabState.Deselected);
    }

    /// <summary>Returns the index of the selected tab, or -1 if there is none.</summary>
    public int GetSelectedIndexTab()
    {
        for (var i = 0; i < tabs.Count; i++)
        {
            if (tabs[i].State == TabState.Selected) return i;
        }
        return -1;
    }

    public void SelectDefaultTabForType(int index)
    {
        if (index < tabs.Count) OnTabClicked(tabs[index]);
    }

    public void InitOnTutorialTab() => SelectDefaultTabForType(UpperClothes);

    public void OpenUpperClothesTab() => SelectDefaultTabForType(UpperClothes);

    public void OpenBottomClothesTab() => SelectDefaultTabForType(BottomClothes);

    public void OpenAccesoriesTab() => SelectDefaultTabForType(Accessories);

    // The default tab has to be selected before the first click. Otherwise a second panel would open.
    protected override void OnCreated()
    {
        foreach (var tab in tabs) tab.button.Clicked += () => OnTabClicked(tab);
        if (tabs is [var first, ..]) first.SetState(TabState.Selected);
    }

    public sealed class Tab
    {
        private TabState state = TabState.Deselected;

        public required string name { get; init; }
        public required Button button { get; init; }
        public IReadOnlyList<ActivatableObject> objectsToActivate { get; init; } = [];
        public IReadOnlyList<ActivatableObject> objectsToDeactivate { get; init; } = [];
        public Vector2 selectedPosition { get; init; }
        public Vector2 deselectedPosition { get; init; }

        /// <summary>Seconds in which an object grows to its full size when the tab is selected.</summary>
        public float scaleVelocity { get; init; } = 1;

        public TabState State => state;

        public void SetState(TabState newState)
        {
            state = newState;
            UpdateState();
        }

        /// <summary>
        /// Shows and hides the objects of the tab according to <see cref="State"/>. When the tab is selected, an object in both lists is
        /// disabled and enabled again, so that it updates its content.
        /// </summary>
        public void UpdateState()
        {
            if (state == TabState.Deselected)
            {
                foreach (var activatable in objectsToActivate) activatable.gameObject.Active = activatable.animateOnActivate;
                foreach (var activatable in objectsToDeactivate) activatable.gameObject.Active = false;
                button.Owner.Transform.Offset = deselectedPosition;
                return;
            }
            button.Owner.Transform.Offset = selectedPosition;
            foreach (var activatable in objectsToActivate)
            {
                activatable.gameObject.Active = false;
                if (!activatable.animateOnActivate) continue;
                var place = activatable.gameObject.Transform;
                Tweens.Kill(place);
                place.Scale = Vector2.Zero;
                place.ScaleTo(1, scaleVelocity).With(Ease.OutBack);
            }
            foreach (var activatable in objectsToDeactivate) activatable.gameObject.Active = true;
        }
    }
}
