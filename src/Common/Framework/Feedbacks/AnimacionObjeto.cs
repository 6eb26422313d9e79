namespace Fernhallow;

/// <summary>An animation from one value to another, optionally through a third value at half the time.</summary>
public abstract class ValueAnimation<T> where T : struct
{
    public bool UsarIntermedio { get; set; }
    public float Duracion { get; set; }

    internal abstract (T Initial, T Middle, T Last) Values { get; }
}

public sealed class AnimacionEscala : ValueAnimation<Vector2>
{
    public Vector2 EscalaInicial { get; set; }
    public Vector2 EscalaIntermedia { get; set; }
    public Vector2 EscalaFinal { get; set; }

    internal override (Vector2, Vector2, Vector2) Values => (EscalaInicial, EscalaIntermedia, EscalaFinal);
}

public sealed class AnimacionPosicion : ValueAnimation<Vector2>
{
    public Vector2 PosicionInicial { get; set; }
    public Vector2 PosicionIntermedia { get; set; }
    public Vector2 PosicionFinal { get; set; }

    internal override (Vector2, Vector2, Vector2) Values => (PosicionInicial, PosicionIntermedia, PosicionFinal);
}

/// <summary>Animation of an object's rotation, in degrees.</summary>
public sealed class AnimacionRotacion : ValueAnimation<float>
{
    public float RotacionInicial { get; set; }
    public float RotacionIntermedia { get; set; }
    public float RotacionFinal { get; set; }

    internal override (float, float, float) Values => (RotacionInicial, RotacionIntermedia, RotacionFinal);
}

/// <summary>Animation of the tint of a sprite or a UI image.</summary>
public sealed class AnimacionColor : ValueAnimation<Color>
{
    public Color ColorInicial { get; set; }
    public Color ColorIntermedio { get; set; }
    public Color ColorFinal { get; set; }

    internal override (Color, Color, Color) Values => (ColorInicial, ColorIntermedio, ColorFinal);
}

/// <summary>Sets whether an object is active, waits, and sets it again.</summary>
public sealed record AnimacionActivacionObjeto(bool EstadoInicial, bool EstadoFinal, float Duracion);

/// <summary>All animations of one object within an <see cref="ObjectState"/>. Properties that are not set change nothing.</summary>
public sealed class AnimacionObjeto
{
    public required SceneObject Objeto { get; init; }
    public AnimacionEscala? AnimacionEscala { get; init; }
    public AnimacionPosicion? AnimacionPosicion { get; init; }
    public AnimacionRotacion? AnimacionRotacion { get; init; }
    public AnimacionColor? AnimacionColor { get; init; }
    public AnimacionActivacionObjeto? AnimacionActivacionObjeto { get; init; }
    public bool ActivarParticleSystem { get; init; }
}

public sealed class ObjectState
{
    public required string NombreEstado { get; init; }
    public bool RepetirEnLoop { get; init; }

    /// <summary>Seconds between the end of the last animation and the end or repetition of the state.</summary>
    public float DelayAntesDeReiniciar { get; init; }
    public IReadOnlyList<AnimacionObjeto> Objetos { get; init; } = [];
}
