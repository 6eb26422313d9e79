namespace Fernhallow;

/// <summary>Something that answers a tap with a sound and a little movement. There is nothing to win.</summary>
public abstract class AnswersTap : Component, ITapped
{
    private const float LongestFlight = 1.5f;

    public required string Sound { get; init; }

    /// <summary>Name of the picture that flies off, if anything does.</summary>
    public string Sheds { get; init; } = "";

    public void OnTapped(Pointer pointer)
    {
        if (!Play.Allows(Act.Stir)) return;
        Zelt.AudioManager?.PlaySoundOneShotByName(Sound);
        var touched = Camera.Main!.ToWorld(pointer.Position);
        if (Sheds.Length > 0) Shed(touched, Sheds);
        Answer(touched);
    }

    /// <param name="touched">In the world.</param>
    protected abstract void Answer(Vector2 touched);

    private protected void Shed(Vector2 from, string picture, int pieces = 7)
    {
        var flight = new ParticleEmitter
        {
            Picture = Pictures.Get(picture), SortingLayer = SceneryLayers.UI, Light = Lights.World, Life = (0.9f, LongestFlight),
            Speed = (0.8f, 1.5f), Width = (0.1f, 0.16f), Direction = 90, Spread = 130, Pull = new Vector2(0, -1.8f),
        };
        var puff = new SceneObject("Puff") { Position = from - Owner.Transform.WorldPosition, Components = { flight } };
        Owner.Children.Add(puff);
        flight.Burst(pieces);
        puff.Destroy(after: LongestFlight);
    }
}
