namespace Fernhallow;

/// <summary>Takes an activity out of the story scene.</summary>
public sealed class HideActivity : ActivityCommand
{
    public override void OnEnter()
    {
        NSceneManager.CurrentScene?.GetGeneratedActivityControllerById(Id)?.Owner.Active = false;
        Continue();
    }
}
