namespace Fernhallow;

/// <summary>Something that answers a tap with a sound and a little movement. There is nothing to win.</summary>
public abstract class TapReaction : Component, ITapped
{
    private const float LongestFlight = 1.5f;

    public required string Sound { get; init; }

    /// <summary>Name of the picture that flies off, if anything does.</summary>
    public string ShedSprite { get; init; } = "";

    public void OnTapped(Pointer pointer)
    {
        if (!GameStates.Allows(PlayerAction.TriggerReaction)) return;
        Zelt.AudioManager?.PlaySoundOneShotByName(Sound);
        var touched = Camera.Main!.ToWorld(pointer.Position);
        if (ShedSprite.Length > 0) Shed(touched, ShedSprite);
        Answer(touched);
    }

    /// <param name="touched">In the world.</param>
    protected abstract void Answer(Vector2 touched);

    private protected void Shed(Vector2 from, string picture, int pieces = 7)
    {
        var flight = new ParticleEmitter
        {
            Sprite = Sprites.Get(picture), SortingLayer = SceneryLayers.UI, Light = Lights.World, Lifetime = (0.9f, LongestFlight),
            Speed = (0.8f, 1.5f), Width = (0.1f, 0.16f), Direction = 90, Spread = 130, Acceleration = new Vector2(0, -1.8f),
        };
        var puff = new SceneObject("Puff") { Position = from - Owner.Transform.WorldPosition, Components = { flight } };
        Owner.Children.Add(puff);
        flight.Burst(pieces);
        puff.Destroy(after: LongestFlight);
    }
}
