namespace Fernhallow;

/// <summary>Lets the steps of a <see cref="Figure"/> sound like what is below them: grass, a path, or the boards before a door.</summary>
public sealed class Footsteps : Component
{
    public bool OnBoards { get; set; }

    private string Sound => OnBoards ? "StepsWood_SFX_Gameplay"
        : VillageMap.Cells.IsPath(GridController.GetWorldPositionToCoord(Owner.Transform.WorldPosition)) ? "StepsPath_SFX_Gameplay"
        : "StepsGrass_SFX_Gameplay";

    protected override void OnStarted()
    {
        var voice = Require<CharacterPlayAudioAnimation>();
        Require<Figure>().On("Step", _ => voice.PlaySpatialAudio(Sound));
    }
}
