namespace Fernhallow;

/// <summary>Shows over a building which neighbour moves in with it, and whether there are coins to claim.</summary>
public sealed class BuildingUIController : Component
{
    private Subscription? _growth;

    public required BuildingIcons Icons { get; init; }

    /// <summary>Icon of the neighbour who comes with the building. A tap on the icon lets the neighbour move in.</summary>
    public SceneObject? _CharacterToGiveIcon { get; init; }
    public SceneObject? _handCharacterIcon { get; init; }
    public SceneObject? _claimCoinHandTutorial { get; init; }
    public SceneObject? _claimCoinObject { get; init; }
    public float _TimeScalingCharacterIcon { get; set; } = 0.3f;
    public float delayToActivateCharacterIcon { get; set; } = 0.5f;

    /// <summary>Whether a tap on the building lets its neighbour move in.</summary>
    public bool CanUnlockCharacter { get; set; }

    private BuildingObject Building => field ??= Owner.GetAbove<BuildingObject>()!;

    /// <summary>
    /// Shows or hides the icon of the building's neighbour. Over a new building, the icon appears when the building has finished growing.
    /// </summary>
    public void ActivateCharacterIcon(bool isEnabled, PlacingType placingType)
    {
        if (_CharacterToGiveIcon == null) return;
        if (placingType == PlacingType.ByPlacingFirstTime && SpawnBuildingParticlesManager.Instance.Alive())
        {
            _growth = Listen(SpawnBuildingParticlesManager.Instance,
                m => m.OnFinishedAnimation += OnFinishedAnimation, m => m.OnFinishedAnimation -= OnFinishedAnimation);
            return;
        }
        if (isEnabled) Reveal();
        else Icons.Show(_CharacterToGiveIcon, false);
    }

    public void ActivateCharacterUI()
    {
        _growth?.Dispose();
        Run(RevealLater());
    }

    public void EnableClaimCoin(bool isEnabled)
    {
        Icons.Show(_claimCoinObject, isEnabled);
        HideAfterTutorial(_claimCoinHandTutorial);
    }

    /// <summary>
    /// Lets the building's neighbour move in. While the player is busy, for example with placing a building, the call is ignored: the
    /// neighbour's introduction would interrupt the player.
    /// </summary>
    public void ClickCharacterIcon()
    {
        if (!GameStates.Allows(PlayerAction.TapWorld) || NewCharacterIntroduction.MustWaitForOther(Building)) return;
        if (CharactersManager.Instance?.UnlockNewCharacter(Building) == true) CanUnlockCharacter = false;
    }

    protected override void OnEnabled() => Icons.Show(_CharacterToGiveIcon, false);

    private void OnFinishedAnimation(string buildingId)
    {
        if (buildingId == Building.MySaveData.DataId) ActivateCharacterUI();
    }

    private IEnumerator<Wait> RevealLater()
    {
        yield return Wait.Seconds(delayToActivateCharacterIcon);
        Reveal();
        CanUnlockCharacter = true;
        yield return Wait.Seconds(2 * _TimeScalingCharacterIcon); // waits until the icon has grown, because it can't be tapped before
        var place = Building.Owner.Transform.WorldPosition;
        if (GameStates.Current == GameState.Free && Camera.Main?.View.Contains(place) == true
            && !_CharacterToGiveIcon!.Button().IsReachable) CameraController.instance.OrNull()?.BringIntoView(place, 2.4f);
    }

    private void Reveal()
    {
        HideAfterTutorial(_handCharacterIcon);
        Icons.PopUp(_CharacterToGiveIcon!, _TimeScalingCharacterIcon);
    }

    private static void HideAfterTutorial(SceneObject? hand)
    {
        if (hand != null && !GameStates.Is(GameState.MainTutorial)) hand.Active = false;
    }
}
