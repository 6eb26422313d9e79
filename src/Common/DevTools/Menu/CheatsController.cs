/*
 * Builds the popup of the testers' menu and switches between its pages. Compose creates the pages
 * hidden and hands them to the controller, which subscribes in OnCreated to the toggle, the
 * dropdown and the result event of each page. The dropdown gives an index into the sections, and
 * OnSectionDropdownChanged hides the old page and shows the new one. Results that the pages raise
 * end up in the single result line. OnShow and OnClose are raised whenever the component is
 * enabled or disabled.
 */
namespace Fernhallow;

/// <summary>The testers' menu. It shows one page at a time, and a line with the result of the last action.</summary>
public sealed class CheatsController : Component
{
    public static event Action? OnShow;

    public static event Action? OnClose;

    public required Dropdown sectionsDropdown { get; init; }
    public required Label resultText { get; init; }
    public required Toggle ShowOnMenu { get; init; }
    public required IReadOnlyList<CheatsUISection> sections { get; init; }
    public CheatsUISection? lastOpenedSection { get; private set; }

    /// <param name="openScenes">Opens the list of test scenes.</param>
    internal static SceneObject Compose(Action openScenes)
    {
        // The order matters: the dropdown's options are made from this array, and the chosen index
        // is later used on the same array.
        CheatsUISection[] sections =
        [
            GodModeMethodsCheatsUISection.Compose(), GodModeVarsCheatsUISection.Compose(), SnapshotsPage.Compose(),
            TimeCheatsUISection.Compose(), ReplayToolCheatView.Compose(),
        ];
        // The pages start hidden, so that a page first appears through its Enable method, where a
        // page can also reset its content.
        var pages = Ui.Container("Pages", RectLayout.Fill(20, 70, 20, 56), sections.Select(static s => s.Owner.Hidden()));
        // The callback is empty because the controller doesn't exist yet. It subscribes to the
        // dropdown itself in OnCreated.
        var choice = Ui.Dropdown([.. sections.Select(static s => s.name)], 0, static _ => { }, RectLayout.At(0, 1, 260, 44, 110, -12));
        choice.Get<Image>()!.Sprite = null;
        var button = DevUi.Checkbox("Button in the game's menu", false, null, RectLayout.At(1, 1, 310, 40, -80, -14));
        var result = DevUi.Text("Cheat Result: ", RectLayout.Row(0, 36, 10, 20, 210), 19, DevUi.DisabledTint).With(new CheatResponse());
        var (accept, close) = (
            DevUi.Button("x", null, RectLayout.At(1, 1, 44, 44, -16, -12)), new SceneObject("Accept") { Components = { new Button() } });
        var scenes = DevUi.Button("Test scenes", openScenes, RectLayout.At(1, 0, 170, 36, -20, 10));
        var panel = new SceneObject("Panel")
        {
            Rect = RectLayout.Column(1, 940, 0, 30, 30) with { Pivot = new Vector2(1, 0.5f) },
            Components = { new Image { Tint = DevUi.Paper } },
            Children =
            {
                DevUi.Text("Cheats", RectLayout.At(0, 1, 90, 40, 20, -14), 25), choice, button, accept, pages, result, close, scenes,
            },
        };
        var popup = new ModalWithClosePopup { _closeButton = accept.Button(), _acceptButton = close.Button() };
        return Popups.Popup(popup, Ui.Container("CheatsPopup", RectLayout.Fill(), panel).With(new Group(), new CheatsController
        {
            sectionsDropdown = choice.Get<Dropdown>()!, resultText = result.Label(),
            ShowOnMenu = button.Get<Toggle>()!, sections = sections,
        }));
    }

    public void OnSectionDropdownChanged(int sectionIndex)
    {
        OnSectionResultChanged("");
        // Null at the first call. If the open page is chosen again, it is disabled and enabled
        // once more, which resets pages such as the list of methods.
        lastOpenedSection?.Disable();
        lastOpenedSection = sections[sectionIndex];
        lastOpenedSection.Enable();
    }

    public void OnSectionResultChanged(string result) => resultText.Text = "Cheat Result: " + result;

    public void OnMenuToggleChanged(bool selection) => CheatsManager.SetMenuButtonShown(selection);

    protected override void OnCreated()
    {
        // Set before the handler is attached, so that showing the stored state isn't treated as a
        // choice by the tester.
        ShowOnMenu.Value = CheatsManager.IsMenuButtonShown;
        ShowOnMenu.Changed += OnMenuToggleChanged;
        sectionsDropdown.Changed += OnSectionDropdownChanged;
        foreach (var section in sections) section.onResultChanged += OnSectionResultChanged;
    }

    protected override void OnStarted()
    {
        // Without this, all pages would stay hidden until the tester uses the dropdown. The check
        // keeps a page that was opened earlier.
        if (lastOpenedSection == null) OnSectionDropdownChanged(0);
    }

    protected override void OnEnabled()
    {
        Log.Info("Open");
        OnShow.Raise();
    }

    protected override void OnDisabled()
    {
        Log.Info("Close");
        OnClose.Raise();
    }
}
