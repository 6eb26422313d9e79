namespace Fernhallow;

/// <summary>The controls on the screen while the player is in the village.</summary>
public sealed class InGameUIController : ScreenControls
{
    private Subscription? _tutorial;

    public static InGameUIController Instance => Scenes.The<InGameUIController>()!;

    public BuildingStoreButton? BuildingStoreButton { get; set; }
    public UITutorialButton? MenuButton { get; set; }
    public UITutorialButton? StoreButton { get; set; }

    /// <summary>
    /// The store button that tutorials enable and disable. It is the <see cref="StoreButton"/> unless another one is set.
    /// </summary>
    public UITutorialButton? tutorialstoreButton { get => field ?? StoreButton; set; }

    /// <summary>Button that opens the clothes store. Null in scenes without a clothes store.</summary>
    public UITutorialButton? ClothesStoreButton { get; set; }

    /// <summary>Button that opens the notice board. Null in scenes without a notice board.</summary>
    public UITutorialButton? DailyTasksButton { get; set; }

    /// <param name="disable">Despite its name, true enables the buttons.</param>
    public void EnableButtons(bool disable)
    {
        foreach (var button in (ReadOnlySpan<UITutorialButton?>)[StoreButton, MenuButton, ClothesStoreButton, DailyTasksButton])
            button?.Interactable(disable);
    }

    /// <summary>Whether all given points of the world are on the screen, and not covered by these controls.</summary>
    public bool AreUncovered(IEnumerable<Vector2> world)
    {
        if (Camera.Main is not { } camera) return false;
        var (screen, controls) = (new RectF(Vector2.Zero, Screen.Size), Bounds.ToArray());
        return world.Select(point => camera.ToScreen(point)).All(at => screen.Contains(at) && !Array.Exists(controls, p => p.Contains(at)));
    }

    /// <summary>Whether a visible part of these controls covers a part of the given rectangle in the world.</summary>
    public bool Overlaps(RectF world) => Camera.Main is { } camera
        && Overlaps(Owner, new RectF(camera.ToScreen(world.Min), camera.ToScreen(world.Max)));

    protected override void OnStarted() =>
        _tutorial = Listen(FernhallowTutorialController.Instance,
            t => t.OnTutorialFinishedEvent += OnFinishTutorial, t => t.OnTutorialFinishedEvent -= OnFinishTutorial);

    private void OnFinishTutorial(bool hasFinished)
    {
        if (!IsEnable()) EnableInGameUI(hasFinished, 1, 0);
        tutorialstoreButton?.Interactable(true);
        _tutorial?.Dispose();
    }

    private static bool Overlaps(SceneObject control, RectF screen)
    {
        if (!control.Active || control.Get<Group>() is { Opacity: <= 0 }) return false;
        if (control.Get<Graphic>() is { Enabled: true, Tint.A: > 0 }
            && control.Transform.Bounds.Transform(control.Transform.LocalToWorld).Intersects(screen)) return true;
        foreach (var part in control.Children)
        {
            if (Overlaps(part, screen)) return true;
        }
        return false;
    }
}
