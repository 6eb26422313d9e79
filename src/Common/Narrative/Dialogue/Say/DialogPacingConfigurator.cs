namespace Fernhallow;

/// <summary>
/// Changes the speed of a line depending on its text. The component is placed on the object of a <see cref="SayDialog"/>. The dialogues of
/// the village don't use it.
/// </summary>
public abstract class DialogPacingConfigurator : Component
{
    protected SayDialog dialog { get; private set; } = null!; // this and the next properties are set in OnCreated
    protected DialogInput? dialogInput { get; private set; }
    protected Writer writer { get; private set; } = null!;

    /// <param name="finalText">The text as the player sees it, without tokens.</param>
    public abstract void ConfigurePacing(string finalText);

    protected override void OnCreated()
    {
        (dialog, writer) = (Require<SayDialog>(), Require<Writer>());
        dialogInput = Owner.GetBelow<DialogInput>(includeInactive: true) is [var first, ..] ? first : null;
    }
}
