namespace Fernhallow;

/// <summary>Pauses the dialogue. In flowchart files the command is called "Wait".</summary>
public sealed class WaitSeconds : Command
{
    public float Seconds { get; set; } = 1;

    public override bool Waits => true;

    public override string Summary => NumberText.Of(Seconds) + " s";

    public override void OnEnter() => Run(Pause(Continuation()));

    private IEnumerator<Wait> Pause(Action continueStory)
    {
        yield return Wait.Seconds(Seconds);
        continueStory();
    }
}
