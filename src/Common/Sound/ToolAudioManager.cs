namespace Fernhallow;

/// <summary>Plays sounds by name for the whole game: <c>Zelt.AudioManager?.PlaySoundOneShotByName("FX_Plop", true)</c>.</summary>
public sealed partial class ToolAudioManager : ZeltToolManager
{
    public static event Action? OnAudioManagerInitialized;

    public AudioManager? _aManager { get; set; }

    /// <summary>Decibels for a level from 0 to 1, evenly.</summary>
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

    /// <returns>The sound's id, or 0 when there is no such sound.</returns>
    public ulong PlaySoundOneShotByName(string clipName, bool clearClip = true) =>
        PlayOnce(AudioDatabase.GetAudioByAudioName(clipName), clearClip);

    public ulong PlaySoundOneShotByNameAndFolder(string folderName, string clipName) =>
        PlayOnce(AudioDatabase.GetAudioByFolderNameAndAudioName(folderName, clipName), true);

    /// <summary>As the sound's own settings say, its loop included.</summary>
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

    /// <summary>A sound that no list holds.</summary>
    public ulong PlayAudioClip(SoundClip clip) =>
        _aManager?.PlayOneShotSound(nameof(ACollectionGroup.SFX), clip, WorldPosition, volume: 0.6f,
        spatialBlend: 1, minDistance: 1, maxDistance: 500, priority: 128, loop: false, clearClip: true, startMute: false) ?? 0;

    /// <param name="startTime">-1 for the sound's own.</param>
    public ulong PlaySoundWithLoopByName(
        string musicName, bool forceAdditive = false, float startTime = -1, bool startMute = false, string? track = null) =>
        PlayLoop(AudioDatabase.GetAudioByAudioName(musicName), forceAdditive, startTime, startMute, track);

    public ulong PlaySoundWithLoopByNameAndFolder(string folderName, string musicName, bool forceAdditive) =>
        PlayLoop(AudioDatabase.GetAudioByFolderNameAndAudioName(folderName, musicName), forceAdditive, -1, false, null);

    /// <param name="audioToReplace">The id of the sound that it takes over from, or 0.</param>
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

    /// <summary>Whoever speaks stops in the middle of a word.</summary>
    internal void StopSpeech() => _aManager?.StopSpeech();

    public void PlayNewParentedSound(string clipName) => _aManager?.PlayParentedSound(clipName);

    /// <inheritdoc cref="AudioManager.PauseMusic"/>
    public void PauseMusic(float seconds = 1) => _aManager?.PauseMusic(seconds);

    public void ResumeMusic() => _aManager?.ResumeMusic();

    public void StopMusic() => _aManager?.StopMusic();

    public void StopCurrentAudioPlaying(string audioName, bool clearClip = true) => Stop(audioName, clearClip, "MUSIC");

    public void StopCurrentSFXPlaying(string audioName) => Stop(audioName, true, "SFX");

    public void StopAdaptiveSound(ulong audioId, float duration = 0) => _aManager?.StopSound(audioId, duration);

    /// <param name="isUpward">From silence up to the volume; otherwise down to it, where the sound ends.</param>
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

    /// <param name="volume">Decibels.</param>
    public void SetVolumeLevelForTrack(ACollectionGroup group, float volume, float fadeTime = 0) =>
        _aManager?.SetTrackVolume(group.ToString(), volume, fadeTime);

    /// <param name="volume">From 0 to 1, as loudness is heard.</param>
    public void SetNormalizedVolumeLevelForTrack(ACollectionGroup group, float volume, float fadeTime = 0) =>
        SetVolumeLevelForTrack(group, 20 * MathF.Log10(volume <= 0 ? 0.0001f : volume), fadeTime);

    /// <summary>The saved level, from 0 to 1.</summary>
    public static float GetVolumeLevelForTrack(ACollectionGroup group) => Preferences.GetFloat(group.ToString(), 1);

    /// <summary>The player has chosen a level: it is heard at once, and saved.</summary>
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
