namespace Fernhallow.Engine;

/// <summary>
/// Throws small pictures that fly, turn, grow and fade. It works in the world and below a canvas; sizes and speeds are in the units around
/// it.
/// </summary>
public sealed class ParticleEmitter : Renderer, IHasTint
{
    /// <summary>Its own dice: sparkles must not change what the game draws from the common ones.</summary>
    private static readonly Random _random = new(7);

    private Particle[] _particles = [];
    private float _pendingParticles;
    private float _age;

    public Sprite? Sprite { get; set; }

    /// <summary>Particles for each second while it plays.</summary>
    public float Rate { get; set; } = 10;

    /// <summary>Particles at once when it starts to play.</summary>
    public int BurstCount { get; set; }

    /// <summary>Seconds it plays; afterwards the last particles live on. 0 plays until it is stopped.</summary>
    public float Duration { get; set; }

    public bool PlaysAtStart { get; set; }

    /// <summary>Shortest and longest life in seconds.</summary>
    public (float Least, float Most) Lifetime { get; set; } = (0.6f, 1.2f);

    public (float Least, float Most) Speed { get; set; } = (0.5f, 1.5f);

    /// <summary>Width of the picture, in units.</summary>
    public (float Least, float Most) Width { get; set; } = (0.1f, 0.2f);

    /// <summary>Degrees a second.</summary>
    public (float Least, float Most) Spin { get; set; } = (-90, 90);

    /// <summary>Middle of the cone they fly into; 90 is up.</summary>
    public float Direction { get; set; } = 90;

    /// <summary>Width of the cone in degrees; 360 flies everywhere.</summary>
    public float Spread { get; set; } = 360;

    /// <summary>They begin somewhere in a circle, or an ellipse, of this half size.</summary>
    public Vector2 SpawnRadius { get; set; }

    /// <summary>Added to their speed each second.</summary>
    public Vector2 Acceleration { get; set; }

    /// <summary>Colour at birth, alpha included.</summary>
    public Color StartColor { get; set; } = Color.White;

    /// <summary>Multiplies the start colour towards the end of life.</summary>
    public Color EndColor { get; set; } = Color.Clear;

    /// <summary>Size at the end of life, as a part of the first size.</summary>
    public float EndScale { get; set; } = 0.6f;

    /// <summary>Multiplies all particles, also those that fly already.</summary>
    public Color Tint { get; set; } = Color.White;

    /// <summary>Shines on the particles; without one they keep their colours at night.</summary>
    public Light? Light { get; set; }

    /// <summary>Goes on while time is frozen.</summary>
    public bool Unscaled { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Particles in the air.</summary>
    public int Count { get; private set; }

    /// <summary>Throws a number at once, playing or not.</summary>
    public void Burst(int count)
    {
        for (var i = 0; i < count; i++) Emit();
    }

    public void Play()
    {
        IsPlaying = true;
        _age = _pendingParticles = 0;
        Burst(BurstCount);
    }

    /// <summary>Throws no more.</summary>
    /// <param name="clear">Takes away those in the air too.</param>
    public void Stop(bool clear = false)
    {
        IsPlaying = false;
        if (clear) Count = 0;
    }

    public override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        if (Sprite is not { } picture || Count == 0) return;
        var tint = Light == null ? Tint : Tint * Light.Tint;
        var toPixels = Owner.Transform.LocalToWorld * worldToPixels;
        for (var i = 0; i < Count; i++)
        {
            ref var one = ref _particles[i];
            var way = one.Age / one.Lifetime;
            var scale = one.Width * float.Lerp(1, EndScale, way) / picture.Size.X;
            var matrix = Matrix3x2.CreateScale(scale) * Matrix3x2.CreateRotation(one.Angle * MathF.PI / 180);
            matrix.Translation = one.Position;
            painter.DrawSprite(picture, matrix * toPixels, one.Color * tint * Color.Mix(Color.White, EndColor, way * way));
        }
    }

    protected override void OnStarted()
    {
        if (PlaysAtStart) Play();
    }

    protected override void OnDisabled() => Stop(clear: true);

    protected override void OnLateFrame()
    {
        var delta = Unscaled ? Time.UnscaledDelta : Time.Delta;
        for (var i = Count - 1; i >= 0; i--)
        {
            ref var one = ref _particles[i];
            one.Age += delta;
            if (one.Age >= one.Lifetime)
            {
                _particles[i] = _particles[--Count];
                continue;
            }
            one.Speed += Acceleration * delta;
            one.Position += one.Speed * delta;
            one.Angle += one.Spin * delta;
        }
        if (!IsPlaying) return;
        _age += delta;
        _pendingParticles += Rate * delta;
        for (; _pendingParticles >= 1; _pendingParticles--) Emit();
        if (Duration > 0 && _age >= Duration) Stop();
    }

    private void Emit()
    {
        if (Count == _particles.Length) Array.Resize(ref _particles, Math.Max(16, Count * 2));
        var angle = (Direction + Between((-Spread / 2, Spread / 2))) * MathF.PI / 180;
        _particles[Count++] = new Particle
        {
            Position = InCircle() * SpawnRadius,
            Speed = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * Between(Speed),
            Lifetime = MathF.Max(0.01f, Between(Lifetime)),
            Width = Between(Width),
            Spin = Between(Spin),
            Color = StartColor,
        };
    }

    private static float Between((float Least, float Most) range) => float.Lerp(range.Least, range.Most, _random.NextSingle());

    private static Vector2 InCircle()
    {
        var angle = _random.NextSingle() * MathF.Tau;
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * MathF.Sqrt(_random.NextSingle());
    }

    private struct Particle
    {
        internal Vector2 Position;
        internal Vector2 Speed;
        internal float Lifetime;
        internal float Age;
        internal float Width;
        internal float Angle;
        internal float Spin;
        internal Color Color;
    }
}
