namespace Fernhallow;

/// <summary>Plays footsteps that fit the ground below a <see cref="Figure"/>: grass, a path or wooden boards.</summary>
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
