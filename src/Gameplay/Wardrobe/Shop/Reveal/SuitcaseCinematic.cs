/*
 * Shows the opening animation and decides which clip it plays. A tap on an offer or a box only
 * stores a clip name in OpenAnimation; the open event of SuitcaseBFDUI then makes the object
 * visible and plays that clip, and its close event hides the object again. While the clip runs,
 * the animator calls RevealItemInAnimation, which passes the moment on to the listeners of the
 * static OnRevealItem.
 */
namespace Fernhallow;

/// <summary>Plays the animation in which a suitcase or a gift opens.</summary>
public sealed class SuitcaseCinematic : Component
{
    internal const string GIFT_OPEN_ANIMATION = "Gift_Open_1";
    private const string SUITCASE_OPEN_ANIMATION = "Maleta_Open_1";

    /// <summary>Raised when the item comes out of the box.</summary>
    public static event Action? OnRevealItem;

    public required SceneObject _AnimationObject { get; init; }
    public required Animator _Animator { get; init; }

    /// <summary>Name of the clip for the next opening. It depends on the offer that the player has tapped last.</summary>
    public string OpenAnimation { get; set; } = "";

    public void RevealItemInAnimation() => OnRevealItem.Raise();

    protected override void OnStarted()
    {
        _AnimationObject.Active = false;
        // The key is the method's own name, so renaming the method also changes the event name
        // that the animator reacts to.
        _Animator.On(nameof(RevealItemInAnimation), RevealItemInAnimation);
        // The events are static and would keep this component reachable through its handlers, so
        // each subscription is handed over together with its removal.
        Listen(() => StoreClotheItemContainer.OnSelectedClotheToBuy += OnPiece,
            () => StoreClotheItemContainer.OnSelectedClotheToBuy -= OnPiece);
        Listen(() => LookStoreItemContainer.OnSelectedLookToBuy += OnLook, () => LookStoreItemContainer.OnSelectedLookToBuy -= OnLook);
        Listen(() => VadoTreeBuilding.OnSelectedClotheToGive += OnPiece, () => VadoTreeBuilding.OnSelectedClotheToGive -= OnPiece);
        Listen(() => StoreClotheBoxContainerUI.OnSuitcaseSelectedToBuy += OnClotheBox,
            () => StoreClotheBoxContainerUI.OnSuitcaseSelectedToBuy -= OnClotheBox);
        Listen(() => StoreLooksBoxContainerUI.OnSuitcaseSelectedToBuy += OnLooksBox,
            () => StoreLooksBoxContainerUI.OnSuitcaseSelectedToBuy -= OnLooksBox);
        Listen(() => SuitcaseBFDUI.OnSuitcaseBFDOpen += OnOpen, () => SuitcaseBFDUI.OnSuitcaseBFDOpen -= OnOpen);
        Listen(() => SuitcaseBFDUI.OnCloseWindow += OnClose, () => SuitcaseBFDUI.OnCloseWindow -= OnClose);
    }

    private void OnPiece(StoreClotheItemData item) => OpenAnimation = GIFT_OPEN_ANIMATION;

    private void OnLook(AvatarLookData look) => OpenAnimation = GIFT_OPEN_ANIMATION;

    private void OnClotheBox(ClotheBoxData box) => OpenAnimation = SUITCASE_OPEN_ANIMATION;

    private void OnLooksBox(LooksBoxData box) => OpenAnimation = SUITCASE_OPEN_ANIMATION;

    private void OnOpen()
    {
        _AnimationObject.Active = true;
        // The name is empty until the first tap, and then the suitcase clip is the fallback.
        // OnOpen does not clear it, so opening again without a new tap repeats the last clip.
        _Animator.Play(OpenAnimation.Length > 0 ? OpenAnimation : SUITCASE_OPEN_ANIMATION);
    }

    private void OnClose() => _AnimationObject.Active = false;
}
