namespace Fernhallow.Tutorials;

/// <summary>What a step shows on the screen. It goes away with its object when the step is done already.</summary>
public abstract class TutorialBlockBase : Component
{
    public TutorialKeys key { get; set; }

    public event Action? onTrigger;
    public event Action? onFinish;

    public TutorialBlock Block => TutorialManager.Blocks[key];

    public virtual void OnTrigger() => onTrigger.Raise();

    public virtual void OnFinish() => onFinish.Raise();

    protected override void OnCreated()
    {
        if (Block.Finished)
        {
            Owner.Destroy();
            return;
        }
        Listen(Block, b => b.onTrigger += OnTrigger, b => b.onTrigger -= OnTrigger);
        Listen(Block, b => b.onFinish += OnFinish, b => b.onFinish -= OnFinish);
    }
}

/// <summary>A step that shows something until a button is pressed.</summary>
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
        if (okButton != null && Owner.Alive()) okButton.Clicked += Press;
    }

    private void Press() => Block.Finish();
}
