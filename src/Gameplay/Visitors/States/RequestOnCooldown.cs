namespace Fernhallow;

/// <summary>Pause between two tasks, in which the neighbour stands still.</summary>
public sealed class RequestOnCooldown : SnuvelRequest
{
    private protected override void Enter()
    {
        CharacterRequest.ReleaseBuilding();
        CharacterRequest.RunSteps(CharacterRequest.RequestCooldown(tutorialCooldown: false));
    }
}
