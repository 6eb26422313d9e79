/*
 * Ignores the collection arguments and finds a sound by its clip or music name alone. Loops go
 * through PlayObsoleteLoop and single sounds through PlayObsoleteOnce, which log an error on every
 * call and then return the successor's result unchanged, so old callers still get their sound.
 */
namespace Fernhallow;

/// <summary>
/// Obsolete methods that take the name of a sound collection. Each one logs which method replaces it, and calls that method.
/// </summary>
public sealed partial class ToolAudioManager
{
    public ulong PlayMusic(string musicName) => PlayObsoleteLoop("PlayMusic(string)", musicName);

    public ulong PlayLoopedSoundFromCollection(string collectionKey, string musicName) =>
        PlayObsoleteLoop("PlayLoopedSoundFromCollection(string, string)", musicName);

    public ulong PlayLoopedSoundFromCollection(ACollectionType collectionName, string musicName) =>
        PlayObsoleteLoop("PlayLoopedSoundFromCollection(ACollectionType, string)", musicName);

    /// <summary>
    /// Hands both arguments on unchanged, so the meaning of the delay is decided by
    /// StopAdaptiveSound.
    /// </summary>
    public void StopLoopedSound(ulong id, float delayed)
    {
        LogObsolete("StopLoopedSound(ulong, float)", "StopAdaptiveSound");
        StopAdaptiveSound(id, delayed);
    }

    public ulong PlaySFXByName(ACollectionType collection, string clipName) =>
    PlayObsoleteOnce("PlaySFXByName(ACollectionType, string)", clipName);

    public ulong PlaySoundFromCollection(string collectionKey, string clipName) =>
        PlayObsoleteOnce("PlaySoundFromCollection(string, string)", clipName);

    public ulong PlaySoundFromCollection(ACollectionType collection, string clipName) =>
        PlayObsoleteOnce("PlaySoundFromCollection(ACollectionType, string)", clipName);

    /// <summary>
    /// The old method is passed as text with its parameter types, because nameof couldn't tell
    /// overloads apart. PlayMusic, for example, logs "'ToolAudioManager.PlayMusic(string)' is
    /// obsolete: 'Use PlaySoundWithLoopByName instead.'"
    /// </summary>
    private static void LogObsolete(string old, string successor) =>
        Log.Error($"'ToolAudioManager.{old}' is obsolete: 'Use {successor} instead.'");

    private ulong PlayObsoleteLoop(string old, string musicName)
    {
        LogObsolete(old, nameof(PlaySoundWithLoopByName));
        return PlaySoundWithLoopByName(musicName);
    }

    /// <summary>
    /// The name in the log and the call below must stay the same method, or the advice misleads.
    /// </summary>
    private ulong PlayObsoleteOnce(string old, string clipName)
    {
        LogObsolete(old, nameof(PlaySoundOneShotByName));
        return PlaySoundOneShotByName(clipName);
    }
}
