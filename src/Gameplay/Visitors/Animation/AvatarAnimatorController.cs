namespace Fernhallow;

/// <summary>
/// Plays the animations of the player's figure: a greeting after a tap or a change of clothes, and a random idle clip when the wardrobe
/// closes.
/// </summary>
public sealed class AvatarAnimatorController : Component, ITapped
{
    private const string GreetingAnimationOnce = FigureClips.Greet;
    private const string IdleAnimation = FigureClips.Idle;

    private static readonly string[] randomAnimations =
    [
        "char_action_IdleBase_2", "char_action_IdleBase_3", "char_action_SittingIdle_1", "char_action_SittingIdle_2",
        "char_action_SittingIdle_3", "char_action_Happy_1", "char_action_Tired_1", "char_action_IdleMusic_1",
    ];

    private Figure Figure => field ??= Require<Figure>();

    public void PlayRandomAnimation() => Figure.Play(Dice.Pick(randomAnimations));

    public void PlayGreetingsAnimationOnce() => Figure.Play(GreetingAnimationOnce);

    public void PlayIdleAnimation() => Figure.Play(IdleAnimation);

    public void OnTapped(Pointer pointer)
    {
        if (!GameStates.Allows(PlayerAction.TriggerReaction)) return;
        Zelt.AudioManager?.PlaySoundOneShotByName("Hello_SFX_Gameplay");
        if (Figure.Clip == GreetingAnimationOnce) Owner.Shake(5); // a figure that is already waving only shakes
        else PlayGreetingsAnimationOnce();
    }

    protected override void OnStarted()
    {
        Listen(() => AvatarManager.OnClothesUpdate += OnClothes, () => AvatarManager.OnClothesUpdate -= OnClothes);
        Listen(() => AvatarManager.OnLooksUpdate += OnLooks, () => AvatarManager.OnLooksUpdate -= OnLooks);
        var wardrobeWindow = Scenes.The<MenuController>()?.menuWindows.Find(static w => w.ID == WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID);
        Listen(wardrobeWindow, w => w.OnStartShowAnimation += PlayIdleAnimation, w => w.OnStartShowAnimation -= PlayIdleAnimation);
        Listen(wardrobeWindow, w => w.OnStartHideAnimation += PlayRandomAnimation, w => w.OnStartHideAnimation -= PlayRandomAnimation);
        Figure.On("NextPastime", _ => StayCalmInWardrobe());
        PlayIdleAnimation();
    }

    /// <summary>
    /// Repeats the calm start of the idle clip while the wardrobe is open. Otherwise, the figure would yawn and stretch with closed eyes
    /// while the player compares eyes.
    /// </summary>
    private void StayCalmInWardrobe()
    {
        if (Scenes.The<MenuController>()?.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID) == true) Figure.ContinueAt(0);
    }

    private void OnClothes(StoreClotheItemData item, CharacterClothesData clothes) => PlayGreetingsAnimationOnce();

    private void OnLooks(AvatarLookData look) => PlayGreetingsAnimationOnce();
}
