namespace Fernhallow.Engine;

/// <summary>
/// Emits small sprites that fly, rotate, change their size and fade. It works in the world and on a canvas. Sizes and speeds are in the
/// units of the object.
/// </summary>
public sealed class ParticleEmitter : Renderer, IHasTint
{
    /// <summary>Separate random numbers, because particles must not change the results of <see cref="Dice"/>.</summary>
    private static readonly Random _random = new(7);

    private Particle[] _particles = [];
    private float _pendingParticles;
    private float _age;

    public Sprite? Sprite { get; set; }

    /// <summary>Number of particles per second.</summary>
    public float Rate { get; set; } = 10;

    /// <summary>Number of particles that are emitted at once when the emitter starts.</summary>
    public int BurstCount { get; set; }

    /// <summary>Seconds for which particles are emitted. 0 for no limit. The last particles continue to fly after this time.</summary>
    public float Duration { get; set; }

    public bool PlaysAtStart { get; set; }

    /// <summary>Shortest and longest lifetime of a particle, in seconds.</summary>
    public (float Least, float Most) Lifetime { get; set; } = (0.6f, 1.2f);

    public (float Least, float Most) Speed { get; set; } = (0.5f, 1.5f);

    /// <summary>Smallest and largest width of a new particle.</summary>
    public (float Least, float Most) Width { get; set; } = (0.1f, 0.2f);

    /// <summary>Range of the rotation speed, in degrees per second.</summary>
    public (float Least, float Most) Spin { get; set; } = (-90, 90);

    /// <summary>Direction in which the particles fly, in degrees. 90 is upwards.</summary>
    public float Direction { get; set; } = 90;

    /// <summary>Angle of the cone around <see cref="Direction"/>, in degrees. 360 for all directions.</summary>
    public float Spread { get; set; } = 360;

    /// <summary>Half the size of the ellipse in which new particles appear.</summary>
    public Vector2 SpawnRadius { get; set; }

    /// <summary>Change of the speed per second.</summary>
    public Vector2 Acceleration { get; set; }

    /// <summary>Colour of a new particle, including its opacity.</summary>
    public Color StartColor { get; set; } = Color.White;

    /// <summary>Colour by which <see cref="StartColor"/> is multiplied at the end of the lifetime.</summary>
    public Color EndColor { get; set; } = Color.Clear;

    /// <summary>Size at the end of the lifetime, as a fraction of the first size.</summary>
    public float EndScale { get; set; } = 0.6f;

    /// <summary>Colour by which all particles are multiplied, including those that are already flying.</summary>
    public Color Tint { get; set; } = Color.White;

    /// <summary>Light that shines on the particles. Without a light, they keep their colours at night.</summary>
    public Light? Light { get; set; }

    /// <summary>Whether the particles continue to move while <see cref="Time.Scale"/> is 0.</summary>
    public bool Unscaled { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Number of particles that exist now.</summary>
    public int Count { get; private set; }

    /// <summary>Emits a number of particles at once, even if the emitter isn't playing.</summary>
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

    /// <summary>Stops emitting particles.</summary>
    /// <param name="clear">Whether existing particles are removed, too.</param>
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
            ref var particle = ref _particles[i];
            var progress = particle.Age / particle.Lifetime;
            var scale = particle.Width * float.Lerp(1, EndScale, progress) / picture.Size.X;
            var matrix = Matrix3x2.CreateScale(scale) * Matrix3x2.CreateRotation(particle.Angle * MathF.PI / 180);
            matrix.Translation = particle.Position;
            painter.DrawSprite(picture, matrix * toPixels, particle.Color * tint * Color.Mix(Color.White, EndColor, progress * progress));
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
            ref var particle = ref _particles[i];
            particle.Age += delta;
            if (particle.Age >= particle.Lifetime)
            {
                _particles[i] = _particles[--Count];
                continue;
            }
            particle.Speed += Acceleration * delta;
            particle.Position += particle.Speed * delta;
            particle.Angle += particle.Spin * delta;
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
