/*
 * Activates the listed objects when the step is triggered and deactivates them when it finishes. A
 * click on the button finishes the block.
 */
namespace Fernhallow;

/// <summary>Tutorial step that shows some objects until the player clicks a button.</summary>
public sealed class BasicTutorialBlock : TutorialBlockBase
{
    public Button? okButton { get; set; }

    public List<SceneObject> objectsToShow { get; } = [];

    public override void OnTrigger()
    {
        base.OnTrigger();
        foreach (var shown in objectsToShow) shown.Active = true;
    }

    public override void OnFinish()
    {
        base.OnFinish();
        foreach (var shown in objectsToShow) shown.Active = false;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // The button is read only here. Without one at this point, other code has to finish the
        // step.
        if (okButton != null && Owner.Alive()) okButton.Clicked += Press;
    }

    private void Press() => Block.Finish();
}
