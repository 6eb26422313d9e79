namespace Fernhallow;

/// <summary>Tutorial step in which the first neighbour appears at the new house and arrives in the village.</summary>
public sealed class ClaimNewCharacterTutorialBlock : FirstPlayStep
{
    private Subscription? _window;

    public override void OnTrigger()
    {
        base.OnTrigger();
        _window = Listen(() => CharacterBFD_UI.OnBFDWindowClose += Finish, () => CharacterBFD_UI.OnBFDWindowClose -= Finish);
        RunAfter(0.5f, () =>
        {
            if (CharactersManager.Instance!.CurrentCharacters.Any(static c => c.ID == FirstNeighbour)) Finish();
            MainScene.GetPlacedBuildingById(BuildingIds.FirstHouse, out var house);
            CheckCamera((house?.Owner.Transform.WorldPosition ?? Vector2.Zero) + new Vector2(0, 0.1f), Meadow.FocusZoom);
        });
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _window?.Dispose();
    }

    private void Finish()
    {
        // Moves the player's figure beside the house, where the dialogue with the neighbour takes place. At its old position, the
        // dialogue's text would cover the figure's face.
        if (MainScene.GetPlacedBuildingById(BuildingIds.FirstHouse, out var house)) AvatarManager.Instance.StandBeside(house!);
        TutorialManager.Finish(key);
    }
}
