namespace Fernhallow;

/// <summary>Base class for the visible part of a tutorial step. If the step is already finished, the object is destroyed.</summary>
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
