/*
 * Asks the audio manager to play the sound named by Audio, then continues; without a manager, the
 * dialogue goes on without the sound.
 */
namespace Fernhallow;

/// <summary>Plays a sound once.</summary>
public sealed class SnuvelSoundFlowchart : Command
{
    public string Audio { get; set; } = "";

    public override string Summary => Audio.Length == 0 ? "Error: No sound" : "Play an audio from the zelt framework";

    public override Color ButtonColor => Color.Hex("#AA4664");

    public override void OnEnter()
    {
        Zelt.AudioManager?.PlaySoundOneShotByName(Audio, true);
        Continue();
    }
}
