/*
 * Keeps calls that name a collection working by sending them to methods that need only the sound's
 * name. Playing goes through Loop or Once, which log an error and then return the successor's
 * result; stopping does the same by itself. The collection is dropped on the way, so one name in
 * two collections plays the same sound.
 */
namespace Fernhallow;

/// <summary>Calls that name a collection of sounds. Each tells which one to use instead, and goes there.</summary>
public sealed partial class ToolAudioManager
{
    public ulong PlayMusic(string musicName) => Loop("PlayMusic(string)", musicName);

    public ulong PlayLoopedSoundFromCollection(string collectionKey, string musicName) =>
        Loop("PlayLoopedSoundFromCollection(string, string)", musicName);

    public ulong PlayLoopedSoundFromCollection(ACollectionType collectionName, string musicName) =>
        Loop("PlayLoopedSoundFromCollection(ACollectionType, string)", musicName);

    public void StopLoopedSound(ulong id, float delayed)
    {
        Tell("StopLoopedSound(ulong, float)", "StopAdaptiveSound");
        StopAdaptiveSound(id, delayed);
    }

    public ulong PlaySFXByName(ACollectionType collection, string clipName) => Once("PlaySFXByName(ACollectionType, string)", clipName);

    public ulong PlaySoundFromCollection(string collectionKey, string clipName) =>
        Once("PlaySoundFromCollection(string, string)", clipName);

    public ulong PlaySoundFromCollection(ACollectionType collection, string clipName) =>
        Once("PlaySoundFromCollection(ACollectionType, string)", clipName);

    /// <summary>
    /// Logs at each call and stops nothing: the caller still gets its sound.
    /// </summary>
    private static void Tell(string old, string successor) =>
        Log.Error($"'ToolAudioManager.{old}' is obsolete: 'Use {successor} instead.'");

    /// <summary>
    /// The old signature comes as text because nameof can't tell overloads apart.
    /// </summary>
    private ulong Loop(string old, string musicName)
    {
        Tell(old, nameof(PlaySoundWithLoopByName));
        return PlaySoundWithLoopByName(musicName);
    }

    private ulong Once(string old, string clipName)
    {
        Tell(old, nameof(PlaySoundOneShotByName));
        return PlaySoundOneShotByName(clipName);
    }
}
