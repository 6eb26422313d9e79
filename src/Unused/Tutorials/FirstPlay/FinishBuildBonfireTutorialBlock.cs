namespace Fernhallow;

/// <summary>Tutorial step in which a fire is finished and the first neighbour comes to it.</summary>
public sealed class FinishBuildBonfireTutorialBlock : TutorialBlockBase
{
    public CharacterTutorialRequest? _CharacterTutorial { get; private set; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        _CharacterTutorial = Scenes.Find<CharacterTutorialRequest>();
    }
}
