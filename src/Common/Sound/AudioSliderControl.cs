namespace Fernhallow;

/// <summary>Sets the volume of music or effects with the slider on the same object, and saves it.</summary>
public sealed class AudioSliderControl : Component
{
    /// <summary>
    /// Difference between the saved levels of a sound and of one that is a tenth as loud. The saved level is proportional to decibels, but
    /// the position of the slider is proportional to the loudness.
    /// </summary>
    private const float LevelOfTenth = 0.25f;

    /// <summary>Seconds between two sounds while the player moves the slider for effects.</summary>
    private const float SampleInterval = 0.2f;

    private Slider _slider = null!; // set in OnCreated
    private Routine? _samples;

    /// <summary>Raised when the player has moved the slider.</summary>
    public event Action? Moved;

    public ACollectionGroup _audioChannel { get; set; } = ACollectionGroup.MUSIC;

    /// <summary>Moves the slider to the saved volume.</summary>
    public void Refresh()
    {
        var level = ToolAudioManager.GetVolumeLevelForTrack(_audioChannel);
        _slider.SetQuietly(level <= 0 ? 0 : MathF.Pow(10, (level - 1) / LevelOfTenth));
    }

    protected override void OnCreated()
    {
        _slider = Require<Slider>();
        _slider.Changed += OnSlideValueChange;
    }

    protected override void OnEnabled() => Refresh();

    private void OnSlideValueChange(float value)
    {
        ToolAudioManager.SaveVolumeLevel(_audioChannel, value <= 0 ? 0 : Math.Max(0, 1 + LevelOfTenth * MathF.Log10(value)));
        Moved.Raise();
        if (_audioChannel == ACollectionGroup.SFX && _samples?.Running != true) _samples = Run(PlaySamples());
    }

    /// <summary>Plays a sound at the new volume, and again while the slider moves.</summary>
    private IEnumerator<Wait> PlaySamples()
    {
        for (var last = float.NaN; last != _slider.Value;)
        {
            last = _slider.Value;
            Zelt.AudioManager?.PlaySoundOneShotByName(AudioKeys.BUTTON_CLICK);
            yield return Wait.RealSeconds(SampleInterval);
        }
    }
}
