/*
 * Switches one object on or off and plays a sound for either case through separate methods, so a
 * caller that wants both has to call both.
 */
namespace Fernhallow;

/// <summary>Shows or hides an object, and plays a sound for both.</summary>
public sealed class EnableDisableObject : Component
{
    public SceneObject? objectToChange { get; set; }
    public string openSFX { get; set; } = "";
    public string closeSFX { get; set; } = "";

    public void EnableGO()
    {
        if (objectToChange.Alive()) objectToChange.Active = true;
    }

    public void DisableGO()
    {
        if (objectToChange.Alive()) objectToChange.Active = false;
    }

    public void EnterSound() => Play(openSFX);

    public void ExitSound() => Play(closeSFX);

    private static void Play(string sound)
    {
        // An empty name, which is the default of both properties, means silence.
        if (sound.Length > 0) Zelt.AudioManager?.PlaySoundOneShotByName(sound);
    }
}
