namespace Fernhallow;

/// <summary>Plays a sound when the button on the same object is clicked.</summary>
public sealed class ButtonWithSound : Component
{
    public string soundName { get; set; } = AudioKeys.BUTTON_CLICK;

    public void PlayButtonSound() => Zelt.AudioManager?.PlaySoundOneShotByName(soundName);

    protected override void OnStarted() => Require<Button>().Clicked += PlayButtonSound;
}
