namespace Fernhallow;

/// <summary>Lets the button of its object be heard.</summary>
public sealed class ButtonWithSound : Component
{
    public string soundName { get; set; } = AudioKeys.BUTTON_CLICK;

    public void PlayButtonSound() => Zelt.AudioManager?.PlaySoundOneShotByName(soundName);

    protected override void OnStarted() => Require<Button>().Clicked += PlayButtonSound;
}
