namespace Fernhallow;

/// <summary>
/// Changes how a line is paced by looking at its text. It stands beside a say dialog; the dialogues of the village have none.
/// </summary>
public abstract class DialogPacingConfigurator : Component
{
    protected SayDialog dialog { get; private set; } = null!; // all set in OnCreated
    protected DialogInput? dialogInput { get; private set; }
    protected Writer writer { get; private set; } = null!;

    /// <param name="finalText">As the player will read it.</param>
    public abstract void ConfigurePacing(string finalText);

    protected override void OnCreated()
    {
        (dialog, writer) = (Require<SayDialog>(), Require<Writer>());
        dialogInput = Owner.GetBelow<DialogInput>(includeInactive: true) is [var first, ..] ? first : null;
    }
}
