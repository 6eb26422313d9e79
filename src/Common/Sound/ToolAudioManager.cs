namespace Fernhallow;

/// <summary>Plays sounds by name for the whole game: <c>Zelt.AudioManager?.PlaySoundOneShotByName("FX_Plop", true)</c>.</summary>
public sealed partial class ToolAudioManager : ZeltToolManager
{
    public static event Action? OnAudioManagerInitialized;

    public AudioManager? _aManager { get; set; }

    /// <summary>Converts a level from 0 to 1 into decibels, from −80 to 0.</summary>
    public static float Linear(float level) => level < 0 ? -80 : Math.Min(level, 1) * 80 - 80;

    public override void Init()
    {
        _aManager ??= Owner.Get<AudioManager>();
        if (_aManager == null) return;
        _aManager.InitializeAudioManagement();
        foreach (var group in (ACollectionGroup[])[ACollectionGroup.MUSIC, ACollectionGroup.SFX])
        {
            _aManager.SetTrackVolume(group.ToString(), Linear(GetVolumeLevelForTrack(group)), 0);
        }
        OnAudioManagerInitialized.Raise();
    }

    protected override void OnCreated() => Listen(() => Control.Used += PlayClickSound, () => Control.Used -= PlayClickSound);

    private void PlayClickSound(Control control)
    {
        if (!control.IsQuiet) PlaySoundOneShotByName(AudioKeys.BUTTON_CLICK);
    }

    /// <returns>The ID of the sound, or 0 if there is no such sound.</returns>
    public ulong PlaySoundOneShotByName(string clipName, bool clearClip = true) =>
        PlayOnce(AudioDatabase.GetAudioByAudioName(clipName), clearClip);

    public ulong PlaySoundOneShotByNameAndFolder(string folderName, string clipName) =>
        PlayOnce(AudioDatabase.GetAudioByFolderNameAndAudioName(folderName, clipName), true);

    /// <summary>
    /// Plays a sound with the settings from the <see cref="AudioDatabase"/>. If they say so, the sound is repeated as a loop.
    /// </summary>
    public ulong PlaySFXByName(string clipName, bool clearClip, bool startMute)
    {
        var sound = AudioDatabase.GetAudioByAudioName(clipName);
        return sound == null ? 0 : _aManager?.PlayOneShotSound(sound, WorldPosition, sound.Volume, sound.IsLoop, clearClip, startMute) ?? 0;
    }

    public ulong PlaySoundWithCallback(string clipName, bool startMute, Action callback)
    {
        var sound = AudioDatabase.GetAudioByAudioName(clipName);
        return sound == null ? 0
            : _aManager?.PlayOneShotSound(
                sound, WorldPosition, GetVolumeLevelForTrack(sound.CollectionGroup) * sound.Volume, false, true, startMute, callback) ?? 0;
    }

    /// <summary>Plays a clip that is not in the <see cref="AudioDatabase"/>.</summary>
    public ulong PlayAudioClip(SoundClip clip) =>
        _aManager?.PlayOneShotSound(nameof(ACollectionGroup.SFX), clip, WorldPosition, volume: 0.6f,
        spatialBlend: 1, minDistance: 1, maxDistance: 500, priority: 128, loop: false, clearClip: true, startMute: false) ?? 0;

    /// <param name="startTime">Seconds from the beginning of the sound. −1 for the start time in the sound's settings.</param>
    public ulong PlaySoundWithLoopByName(
        string musicName, bool forceAdditive = false, float startTime = -1, bool startMute = false, string? track = null) =>
        PlayLoop(AudioDatabase.GetAudioByAudioName(musicName), forceAdditive, startTime, startMute, track);

    public ulong PlaySoundWithLoopByNameAndFolder(string folderName, string musicName, bool forceAdditive) =>
        PlayLoop(AudioDatabase.GetAudioByFolderNameAndAudioName(folderName, musicName), forceAdditive, -1, false, null);

    /// <param name="audioToReplace">ID of the adaptive sound that is replaced, or 0.</param>
    public ulong PlayAdaptiveSound(string audioName, ulong audioToReplace = 0)
    {
        var sound = AudioDatabase.GetAudioByAudioName(audioName);
        return sound == null ? 0 : _aManager?.PlayAdaptiveSound(sound, GetVolumeLevelForTrack(sound.CollectionGroup), audioToReplace) ?? 0;
    }

    /// <inheritdoc cref="AudioManager.Speak"/>
    internal void Speak(string voice, float pitch, float volume)
    {
        if (AudioDatabase.GetAudioByAudioName(voice) is { } sound) _aManager?.Speak(sound, pitch, volume);
    }

    /// <summary>Stops the voice at once, even in the middle of a word.</summary>
    internal void StopSpeech() => _aManager?.StopSpeech();

    public void PlayNewParentedSound(string clipName) => _aManager?.PlayParentedSound(clipName);

    /// <inheritdoc cref="AudioManager.PauseMusic"/>
    public void PauseMusic(float seconds = 1) => _aManager?.PauseMusic(seconds);

    public void ResumeMusic() => _aManager?.ResumeMusic();

    public void StopMusic() => _aManager?.StopMusic();

    public void StopCurrentAudioPlaying(string audioName, bool clearClip = true) => Stop(audioName, clearClip, "MUSIC");

    public void StopCurrentSFXPlaying(string audioName) => Stop(audioName, true, "SFX");

    public void StopAdaptiveSound(ulong audioId, float duration = 0) => _aManager?.StopSound(audioId, duration);

    /// <param name="isUpward">True to fade in from silence to the volume. False to fade out to the volume and stop the sound.</param>
    public void ChangeVolumeOfCurrentAudioPlaying(string audioName, bool isUpward, float volume, float fadeTime)
    {
        if (_aManager?.GetAMusicPlayingByName(audioName) is { } item)
            Run(AudioManager.ChangeVolumeByTime(isUpward, item, volume, fadeTime));
    }

    public void ChangeMusicWithInterpolation(string currentMusic, string newMusic, float fadeTime)
    {
        if (_aManager != null) Run(_aManager.ChangeAudioWithInterpolation(currentMusic, newMusic, fadeTime));
    }

    public void ResetAudioSourceWithAudioProperties(string audioName) => _aManager?.ResetAudioSourceWithAudioProperties(audioName);

    public SoundSource? ChangeAudioObjectParentByName(string audioName, Transform transform) =>
        _aManager?.ChangeAudioObjectParentByName(audioName, transform);

    public SoundSource? SetSFXAudioObjectInNewParent(string audioName, Transform transform, bool startMute) =>
        _aManager?.ChangeAudioObjectParent(PlaySFXByName(audioName, false, startMute), transform);

    public SoundSource? SetMusicAudioObjectInNewParent(string audioName, Transform transform, bool forceAdditive, bool startMute) =>
        _aManager?.ChangeAudioObjectParent(PlaySoundWithLoopByName(audioName, forceAdditive, -1, startMute), transform);

    public SoundSource? GetAudioSourceOfAudioPlayingByName(string audioName) =>
        _aManager?.GetAudioSourceOfCurrentAudioPlayingByName(audioName);

    /// <param name="volume">The new volume in decibels.</param>
    public void SetVolumeLevelForTrack(ACollectionGroup group, float volume, float fadeTime = 0) =>
        _aManager?.SetTrackVolume(group.ToString(), volume, fadeTime);

    /// <param name="volume">The new volume as a factor from 0 to 1.</param>
    public void SetNormalizedVolumeLevelForTrack(ACollectionGroup group, float volume, float fadeTime = 0) =>
        SetVolumeLevelForTrack(group, 20 * MathF.Log10(volume <= 0 ? 0.0001f : volume), fadeTime);

    /// <summary>Returns the saved volume level of a group, from 0 to 1.</summary>
    public static float GetVolumeLevelForTrack(ACollectionGroup group) => Preferences.GetFloat(group.ToString(), 1);

    /// <summary>Applies and saves a volume level that the player has chosen, from 0 to 1.</summary>
    internal static void SaveVolumeLevel(ACollectionGroup group, float level)
    {
        Preferences.Set(group.ToString(), level);
        Zelt.AudioManager?.SetVolumeLevelForTrack(group, Linear(level));
    }

    public static float GetVolumeForTrack(ACollectionGroup group) => AudioManager.GetTrackVolume(group.ToString());

    public float GetCurrentTimeForMusic(string name) => _aManager?.GetCurrentTimeOfMusic(name) ?? 0;

    public float GetCurrentTimeForAdaptiveAudio(ulong id) => _aManager?.GetCurrentTimeOfItem(id) ?? 0;

    private Vector2 WorldPosition => Owner.Transform.WorldPosition;

    private ulong PlayOnce(AudioPropertiesSO? sound, bool clearClip) =>
        sound == null ? 0 : _aManager?.PlayOneShotSound(sound, WorldPosition, sound.Volume, false, clearClip, false) ?? 0;

    private ulong PlayLoop(AudioPropertiesSO? sound, bool forceAdditive, float startTime, bool startMute, string? track) =>
        sound == null ? 0 : _aManager?.PlayMusicWithLoop(
            sound, WorldPosition, forceAdditive, startTime == -1 ? sound.StartTime : startTime, startMute, track) ?? 0;

    private void Stop(string audioName, bool clearClip, string kind)
    {
        if (_aManager?.GetAMusicPlayingByName(audioName) is { } item) AudioManager.Stop(item, clearClip);
        else Log.Error($"NO {kind} NAMED {audioName} IS NOT PLAYING");
    }
}
