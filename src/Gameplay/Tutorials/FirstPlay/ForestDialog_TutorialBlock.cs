/*
 * Follows the first neighbour with the camera and plays the dialogue about its tiredness.
 * OnTrigger starts the dialogue once the neighbours are loaded, and half a second later Follow
 * subscribes to the neighbour's updates and the end of its request. Updates move the camera, and
 * AppearTiredDialogue can start the dialogue once more when the neighbour needs rest or its
 * request ends. FinishTutorialStep continues with BuyRestingBuilding.
 */
namespace Fernhallow;

/// <summary>Tutorial step with a dialogue in which the first neighbour is tired.</summary>
public sealed class ForestDialog_TutorialBlock : FirstPlayStep
{
    private CharacterRequest? _forestCharacter;
    private Subscription? _updates;
    private Subscription? _ends;

    /// <summary>Whether an event of the neighbour has already started the dialogue.</summary>
    public bool HasShowdTiredDialogue { get; private set; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        WhenNeighboursAreHere(() =>
        {
            StartDialogue("Tired Character");
            RunAfter(0.5f, Follow);
        });
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _updates?.Dispose();
        _ends?.Dispose();
    }

    public void EnableHandCharacter() => TutorialNeighbour?.EnableHandTutorial(true);

    public void FocusCharacter()
    {
        if (Neighbour is { } neighbour) MoveCameraToCharacter(neighbour.ForestCharacter);
    }

    public void ReposCharacter()
    {
        if (Neighbour is { } neighbour) MoveToVisibleCell(neighbour);
    }

    public void AppearTiredDialogue()
    {
        // The end of a request, the end of a camera move and a dialogue operation can all lead
        // here; the flag lets the first one through.
        if (HasShowdTiredDialogue) return;
        HasShowdTiredDialogue = true;
        StartDialogue("Tired Character");
    }

    public void FinishTutorialStep()
    {
        Log.Info("Finish Forest Dialog Tutorial".SetColor(new Color(0, 1, 1)));
        _ends?.Dispose();
        ContinueWith(TutorialKeys.BuyRestingBuilding);
    }

    public static void SendAnalytics(string name) => SendAnalytic(name);

    private void Follow()
    {
        // The step can finish in the half second before this call, and OnFinish would then have
        // run too early to dispose of new subscriptions.
        if (Neighbour is not { } neighbour || Block.Finished) return;
        _forestCharacter = neighbour;
        _updates = Listen(neighbour, n => n.OnCharacterUpdate += MoveCameraToCharacter, n => n.OnCharacterUpdate -= MoveCameraToCharacter);
        _ends = Listen(neighbour, n => n.OnRequestEnd += AppearTiredDialogue, n => n.OnRequestEnd -= AppearTiredDialogue);
        CheckCamera(PositionOf(neighbour));
    }

    private void MoveCameraToCharacter(ForestCharacter visitor)
    {
        _forestCharacter ??= Neighbour;
        if (_forestCharacter is not { State: CharacterState.DoingRequest or CharacterState.NeedsRest } neighbour) return;
        // Tiredness is read now, but Block.Finished 0.3 seconds later. A neighbour in DoingRequest
        // gets the camera move without a dialogue, even if it tires during the delay.
        var isTired = neighbour.State == CharacterState.NeedsRest;
        RunAfter(0.3f, () => LookAt(neighbour, isTired && !Block.Finished ? AppearTiredDialogue : null));
    }
}
