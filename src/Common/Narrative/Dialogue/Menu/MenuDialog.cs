namespace Fernhallow;

/// <summary>Gathers answers until one is picked. Its object sleeps while nothing is asked.</summary>
public abstract class MenuDialog : Component
{
    private static readonly ResetAtRestart _reset = new(static () => ActiveMenuDialog = null);

    private readonly List<SceneObject> _options = [];

    public static MenuDialog? ActiveMenuDialog { get => field.OrNull(); set; }

    /// <summary>The one into which the next answer goes.</summary>
    public static MenuDialog? GetMenuDialog() => ActiveMenuDialog ??= NarrativeAssets.GetMenuDialog("");

    /// <summary>Ways in which an answer can look.</summary>
    public List<Func<SceneObject>> OptionTemplates { get; init; } = [];
    public SceneObject Options { get; init; } = null!; // composed with it
    public Label? Title { get; init; }

    /// <summary>What the title is written on.</summary>
    public SceneObject? TitleRibbon { get; init; }

    public IReadOnlyList<SceneObject> ShownOptions => _options;

    public void SetActive(bool active) => Owner.Active = active;

    public virtual void SetTitle(string title)
    {
        if (Title == null) return;
        Title.Text = title;
        (TitleRibbon ?? Title.Owner).Active = title.Length > 0;
    }

    /// <param name="hide">Counts, but isn't shown.</param>
    /// <param name="templateIndex">An unknown one looks like the first.</param>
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

    /// <summary>Takes all answers away. A question that stood open behind them goes, unless the story has more to say.</summary>
    public void Clear()
    {
        foreach (var option in _options) option.Destroy();
        _options.Clear();
        SetTitle("");
        SetActive(false);
        foreach (var dialog in SayDialog.Shown) dialog.FadeWhenDone = true;
    }

    /// <summary>Whoever reads on quickly has chosen nothing yet.</summary>
    protected override void OnEnabled() => Touches.LockInput();

    /// <summary>When all answers of a question were hidden, the story must not wait for one.</summary>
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
