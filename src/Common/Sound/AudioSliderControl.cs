namespace Fernhallow;

/// <summary>Lets the slider of the same object set how loud music or sounds are, also for the next start.</summary>
public sealed class AudioSliderControl : Component
{
    /// <summary>A quarter of the saved level for a tenth of the loudness: what is saved counts decibels, what is dragged
    /// loudness.</summary>
    private const float LevelOfTenth = 0.25f;

    private Slider _slider = null!; // set in OnCreated

    /// <summary>The player has moved it.</summary>
    public event Action? Moved;

    public ACollectionGroup _audioChannel { get; set; } = ACollectionGroup.MUSIC;

    /// <summary>Shows what is saved.</summary>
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
    }
}
