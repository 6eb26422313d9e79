namespace Fernhallow;

/// <summary>
/// Dialogue command that starts or finishes a tutorial step, if necessary after a delay. The dialogue continues immediately.
/// </summary>
public sealed class SetTutorialBlockState : Command
{
    public enum BlockState
    {
        Trigger,
        Finish,
    }

    public float Delay { get; set; }
    public TutorialKeys Key { get; set; }
    public BlockState State { get; set; }

    public override void OnEnter() => Run(Later());

    private IEnumerator<Wait> Later()
    {
        Continue();
        if (Delay > 0) yield return Wait.Seconds(Delay);
        if (!TutorialManager.Blocks.TryGetValue(Key, out var block)) yield break;
        if (State == BlockState.Finish) block.Finish();
        else block.Trigger();
    }
}
