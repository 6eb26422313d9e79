namespace Fernhallow;

/// <summary>Base class for objects that react to a tap with a sound and a small movement. The player gets nothing for the tap.</summary>
public abstract class TapReaction : Component, ITapped
{
    private const float MaxFlightSeconds = 1.5f;

    public required string Sound { get; init; }

    /// <summary>Name of the sprite for particles that fly off after a tap. Empty for no particles.</summary>
    public string ShedSprite { get; init; } = "";

    public void OnTapped(Pointer pointer)
    {
        if (!GameStates.Allows(PlayerAction.TriggerReaction)) return;
        Zelt.AudioManager?.PlaySoundOneShotByName(Sound);
        var touched = Camera.Main!.ToWorld(pointer.Position);
        if (ShedSprite.Length > 0) Shed(touched, ShedSprite);
        Answer(touched);
    }

    /// <summary>Plays the movement.</summary>
    /// <param name="touched">Position of the tap, in world coordinates.</param>
    protected abstract void Answer(Vector2 touched);

    private protected void Shed(Vector2 from, string drawing, int pieces = 7)
    {
        var flight = new ParticleEmitter
        {
            Sprite = Sprites.Get(drawing), SortingLayer = SceneryLayers.UI, Light = Lights.Lamps, Lifetime = (0.9f, MaxFlightSeconds),
            Speed = (0.8f, 1.5f), Width = (0.1f, 0.16f), Direction = 90, Spread = 130, Acceleration = new Vector2(0, -1.8f),
        };
        var puff = new SceneObject("Puff") { Position = from - Owner.Transform.WorldPosition, Components = { flight } };
        Owner.Children.Add(puff);
        flight.Burst(pieces);
        puff.Destroy(after: MaxFlightSeconds);
    }
}
