/*
 * Lays out the page in Compose and turns clicks on its two buttons into OnShowReplaySystemUI.
 * ReplaySystemView listens to that event and activates or deactivates the recorder window, so this
 * page needs no reference to it.
 */
namespace Fernhallow;

/// <summary>Page of the testers' menu that opens the macro recorder and turns on the on-screen keyboard.</summary>
public sealed class ReplayToolCheatView : CheatsUISection
{
    /// <summary>
    /// Raised with true to show the window and with false to hide it.
    /// </summary>
    public static event Action<bool>? OnShowReplaySystemUI;

    public override string name => "Macros";
    public required Button showReplayUI { get; init; }
    public required Button hideReplayUI { get; init; }

    internal static ReplayToolCheatView Compose()
    {
        var show = DevUi.Button("Show the recorder", null, At(0, 0, 260), isMain: true);
        var hide = DevUi.Button("Hide it", null, At(276, 0, 160));
        var section = new ReplayToolCheatView { showReplayUI = show.Button(), hideReplayUI = hide.Button() };
        // The container isn't needed here, since With attaches the section to it and callers work
        // with the section.
        _ = Ui.Container("Macros", RectLayout.Fill(), show, hide,
            DevUi.Text("It writes down what you touch and type, and plays it again on any screen.", At(0, 1, 840), 18, DevUi.DisabledTint),
            DevUi.Checkbox("On-screen keyboard for every field", VirtualKeyBoard.OpensWithFields, static on =>
                VirtualKeyBoard.OpensWithFields = on,
                At(0, 2, 500))).With(section);
        return section;

        // Rows are 56 units apart, so row 2 begins at -112.
        static RectLayout At(float x, int row, float width) => RectLayout.At(0, 1, width, 42, x, -row * 56);
    }

    protected override void OnStarted()
    {
        showReplayUI.Clicked += static () => OnShowReplaySystemUI.Raise(true);
        hideReplayUI.Clicked += static () => OnShowReplaySystemUI.Raise(false);
    }
}
