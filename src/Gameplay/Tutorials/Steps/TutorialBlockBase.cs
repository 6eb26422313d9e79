namespace Fernhallow;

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
