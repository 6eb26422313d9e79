namespace Fernhallow.Village;

/// <summary>Something that answers a tap with a sound and a little movement. There is nothing to win.</summary>
public abstract class AnswersTap : Component, ITapped
{
    public required string Sound { get; init; }

    public void OnTapped(Pointer pointer)
    {
        if (Play.Is(PlayMode.Placing)) Scenes.The<Grid_InputHandler>()?.OnSelected(pointer.Position); // the ground is meant
        if (!Play.Allows(Act.TapWorld)) return;
        Zelt.AudioManager?.PlaySoundOneShotByName(Sound);
        Answer(Camera.Main!.ToWorld(pointer.Position));
    }

    /// <param name="touched">In the world.</param>
    protected abstract void Answer(Vector2 touched);
}
