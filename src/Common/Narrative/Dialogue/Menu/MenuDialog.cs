namespace Fernhallow;

/// <summary>The menu with the answers of a dialogue. Its object is active only while there is a question.</summary>
public abstract class MenuDialog : Component
{
    private static readonly ResetAtRestart _reset = new(static () => ActiveMenuDialog = null);

    private static readonly Key[] _keysToAnswers = [Key.Enter, Key.Space, Key.Down, Key.Up];

    private readonly List<SceneObject> _options = [];

    public static MenuDialog? ActiveMenuDialog { get => field.OrNull(); set; }

    /// <summary>Returns the menu to which the next answer is added.</summary>
    public static MenuDialog? GetMenuDialog() => ActiveMenuDialog ??= NarrativeAssets.GetMenuDialog("");

    /// <summary>Functions that create the object of an answer. Each function gives the answer another look.</summary>
    public List<Func<SceneObject>> OptionTemplates { get; init; } = [];
    public SceneObject Options { get; init; } = null!; // set in DialogTemplates
    public Label? Title { get; init; }

    /// <summary>The ribbon behind the title. It is hidden when the title is empty.</summary>
    public SceneObject? TitleRibbon { get; init; }

    public IReadOnlyList<SceneObject> ShownOptions => _options;

    public void SetActive(bool active) => Owner.Active = active;

    public virtual void SetTitle(string title)
    {
        if (Title == null) return;
        Title.Text = title;
        (TitleRibbon ?? Title.Owner).Active = title.Length > 0;
    }

    /// <param name="hide">True if the answer is not shown. The method then returns null.</param>
    /// <param name="templateIndex">Index in <see cref="OptionTemplates"/>. For an invalid index, the first template is used.</param>
    public virtual SceneObject? AddOption(string text, bool interactable, bool hide, Block? targetBlock, int templateIndex = 0,
        Block? parentBlock = null)
    {
        SetActive(true);
        if (hide) return null;
        var option = OptionTemplates[templateIndex >= 0 && templateIndex < OptionTemplates.Count ? templateIndex : 0]();
        var button = option.Get<Button>()!;
        button.Interactable = interactable;
        Configure(option, text, targetBlock, parentBlock);
        _options.Add(option);
        Options.Children.Add(option);
        return option;
    }

    /// <summary>
    /// Removes all answers and closes the menu. The window with the question closes, too, unless the dialogue continues with another line.
    /// </summary>
    public void Clear()
    {
        foreach (var option in _options) option.Destroy();
        _options.Clear();
        SetTitle("");
        SetActive(false);
        foreach (var dialog in SayDialog.Shown) dialog.FadeWhenDone = true;
    }

    /// <summary>
    /// Ignores taps for a moment. Otherwise a player who taps quickly through a dialogue would choose an answer by accident.
    /// </summary>
    protected override void OnEnabled() => Touches.LockInput();

    /// <summary>
    /// Highlights the first answer when the player presses Enter, Space or an arrow and no answer has the focus yet. Enter or Space then
    /// chooses it.
    /// </summary>
    protected override void OnFrame()
    {
        if (!Array.Exists(_keysToAnswers, Keys.WentDown)) return;
        if (_options.Find(static o => o.Get<Button>()!.IsReachable)?.Get<Button>() is not { } first) return;
        first.FocusByKey();
        Touches.LockInput(); // a player who presses the key quickly must not choose this answer by accident
    }

    /// <summary>
    /// Closes the menu if all answers to a question are hidden. Otherwise the dialogue would wait for an answer for ever.
    /// </summary>
    protected override void OnLateFrame()
    {
        if (_options.Count == 0) Clear();
    }

    protected abstract void Configure(SceneObject option, string text, Block? targetBlock, Block? parentBlock);

    protected void Pick(Block? targetBlock)
    {
        Clear();
        targetBlock?.Execute();
    }
}
