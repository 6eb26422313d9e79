namespace Fernhallow;

/// <summary>
/// Types a text letter by letter, and raises an event when all letters are visible. <see cref="IsTyping"/> stays true until the player goes
/// on to the next line.
/// </summary>
public sealed class ZeltTarnelBrindlePlayer : Component
{
    private float _shown;

    public event Action? OnTextShowed;

    public Label Text { get; init; } = null!; // set when the dialogue window is composed
    public float LettersPerSecond { get; init; } = 45;
    public bool TypewriterStarted { get; private set; }
    public bool TypewriterFinished { get; private set; } = true;
    public bool IsTyping { get; private set; }

    public void OnStartTarnelTypewriter()
    {
        (IsTyping, TypewriterStarted, TypewriterFinished, _shown) = (true, true, false, 0);
        Text.VisibleCharacters = 0;
    }

    public void ResetTypewriter() => (TypewriterStarted, IsTyping) = (false, false);

    /// <summary>Shows all letters at once.</summary>
    public void SkipTypewriter() => _shown = Text.CharacterCount;

    protected override void OnFrame()
    {
        if (!TypewriterStarted || TypewriterFinished) return;
        _shown += Time.Delta * LettersPerSecond;
        Text.VisibleCharacters = (int)_shown;
        if (_shown < Text.CharacterCount) return;
        TypewriterFinished = true;
        Text.VisibleCharacters = int.MaxValue;
        OnTextShowed.Raise();
    }
}
