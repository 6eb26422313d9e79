/*
 * Measures how loud a workshop's looping sound is from several places and heights. GiveSounds has
 * to come before the building, so that there is something to play its loop. Later a listener with
 * a camera of its own takes the place of the main camera's.
 */
using Fernhallow.Framework;

namespace Fernhallow.Game.Tests;

public sealed class VillageSoundTests : VillageGame
{
    [Fact]
    public void A_workshop_is_heard_from_where_it_stands()
    {
        GiveSounds();
        Give("lumberjack.building");
        Game.Run(2);
        var workshop = Sounds.Playing.Single(static s => s.Clip!.Name == "Wood_Loop");
        Assert.Same(Camera.Main!.Owner, SoundListener.Current!.Owner);
        var lens = new Camera { LensSize = 2 };
        var ears = Game.Spawn(new SceneObject("ears") { Components = { new SoundListener { Camera = lens } } });

        var place = workshop.Owner.Transform.WorldPosition;
        var near = LoudnessAt(place);
        var aside = LoudnessAt(place + new Vector2(2, 0));
        // A wider view counts as being further up, so the same place must sound quieter.
        lens.LensSize = 5;
        var fromAbove = LoudnessAt(place);
        Assert.InRange(near, 0.1f, 1);
        Assert.InRange(aside, 0.01f, near * 0.8f);
        Assert.InRange(fromAbove, 0.01f, near * 0.8f);
        Assert.Equal(0, LoudnessAt(place + new Vector2(6, 0)));

        float LoudnessAt(Vector2 at)
        {
            ears.Transform.WorldPosition = at;
            // Loudness is read after a frame, in which the listener's new place takes effect.
            Game.Step();
            return workshop.Loudness;
        }
    }

    private void GiveSounds()
    {
        var sources = new Presentation.AudioManager();
        var audio = new Presentation.ToolAudioManager { _aManager = sources };
        Game.Spawn(new SceneObject("audio") { Components = { sources, audio } });
        audio.Init();
    }
}
