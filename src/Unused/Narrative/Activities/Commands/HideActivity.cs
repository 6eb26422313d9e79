namespace Fernhallow;

/// <summary>Dialogue command that hides an activity of the story scene.</summary>
public sealed class HideActivity : ActivityCommand
{
    public override void OnEnter()
    {
        NSceneManager.CurrentScene?.GetGeneratedActivityControllerById(Id)?.Owner.Active = false;
        Continue();
    }
}
