namespace Fernhallow;

/// <summary>Calls an operation of a tutorial step. The dialogue continues at once, even if the call has a delay.</summary>
public sealed class CallTutorialBlockFunction : Command
{
    public float Delay { get; set; }

    /// <summary>Class name of the tutorial step.</summary>
    public string BlockType { get; set; } = "";
    public string BlockFunction { get; set; } = "";

    public override string Summary =>
        BlockType.Length == 0 ? "" : StoryOperations.Contains($"{BlockType}.{BlockFunction}") ? $"{BlockType}: {BlockFunction}"
            : $"Error: Unknown operation {BlockType}.{BlockFunction}";

    public override void OnEnter() => Run(Later());

    private IEnumerator<Wait> Later()
    {
        Continue();
        if (Delay > 0) yield return Wait.Seconds(Delay);
        StoryOperations.Call($"{BlockType}.{BlockFunction}");
    }
}
