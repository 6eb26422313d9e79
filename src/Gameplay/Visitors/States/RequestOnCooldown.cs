namespace Fernhallow;

/// <summary>It stands about for a moment, between two things to do.</summary>
public sealed class RequestOnCooldown : SnuvelRequest
{
    private protected override void Enter()
    {
        CharacterRequest.ReleaseBuilding();
        CharacterRequest.RunSteps(CharacterRequest.RequestCooldown(tutorialCooldown: false));
    }
}
