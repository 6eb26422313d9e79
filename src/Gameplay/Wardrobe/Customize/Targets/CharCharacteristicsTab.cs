namespace Fernhallow;

/// <summary>What of somebody is changed: profile, hair, or one kind of clothes.</summary>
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

    /// <param name="animateOnActivate">Seen on a tab that is not selected, and pops in on one that is.</param>
    public sealed record ActivatableObject(SceneObject gameObject, bool animateOnActivate);

    /// <summary>The avatar's first tab, a neighbour's first one, hair, upper clothes, bottom clothes, accessories.</summary>
    public required IReadOnlyList<Tab> tabs { get; init; }

    public void OnTabClicked(Tab clicked)
    {
        Log.Info("OnTabClicked, clickedTab: ".SetColor("#5EC753") + clicked.name);
        foreach (var tab in tabs) tab.SetState(tab == clicked ? TabState.Selected : TabState.Deselected);
    }

    /// <summary>-1 for none.</summary>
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

    // Before the first click: a start that came later would open a second panel.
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

        /// <summary>Seconds.</summary>
        public float scaleVelocity { get; init; } = 1;

        public TabState State => state;

        public void SetState(TabState newState)
        {
            state = newState;
            UpdateState();
        }

        /// <summary>What stands in both lists is switched off and on again, and so looks anew at whom it shows.</summary>
        public void UpdateState()
        {
            if (state == TabState.Deselected)
            {
                foreach (var thing in objectsToActivate) thing.gameObject.Active = thing.animateOnActivate;
                foreach (var thing in objectsToDeactivate) thing.gameObject.Active = false;
                button.Owner.Transform.Offset = deselectedPosition;
                return;
            }
            button.Owner.Transform.Offset = selectedPosition;
            foreach (var thing in objectsToActivate)
            {
                thing.gameObject.Active = false;
                if (!thing.animateOnActivate) continue;
                var place = thing.gameObject.Transform;
                Tweens.Kill(place);
                place.Scale = Vector2.Zero;
                place.ScaleTo(1, scaleVelocity).With(Ease.OutBack);
            }
            foreach (var thing in objectsToDeactivate) thing.gameObject.Active = true;
        }
    }
}
