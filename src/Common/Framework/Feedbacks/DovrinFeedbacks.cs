namespace Fernhallow;

/// <summary>Plays named states, such as a countdown that turns yellow and then green.</summary>
public sealed class DovrinFeedbacks : Component
{
    private Routine? estadoActualCoroutine;
    private ObjectState? currentState;

    public IReadOnlyList<ObjectState> Estados { get; init; } = [];

    public IReadOnlyDictionary<string, ObjectState> StatesByName =>
        field ??= Estados.ToDictionary(static e => e.NombreEstado, StringComparer.Ordinal);

    public void PlayState(string stateName)
    {
        estadoActualCoroutine?.Stop();
        if (string.IsNullOrEmpty(stateName)) Log.Error("Nombre de estado vacio.");
        else if (!StatesByName.TryGetValue(stateName, out var state)) Log.Error("Nombre de estado no encontrado.");
        else estadoActualCoroutine = Run(EjecutarEstado(state));
    }

    public void ActivarEstado(int indiceEstado)
    {
        estadoActualCoroutine?.Stop();
        if (indiceEstado >= 0 && indiceEstado < Estados.Count) estadoActualCoroutine = Run(EjecutarEstado(Estados[indiceEstado]));
        else Log.Error("\uFFFDndice de estado fuera de rango.");
    }

    /// <summary>Ends the state; what it moves jumps to the end of its way.</summary>
    public void StopState()
    {
        if (estadoActualCoroutine == null) return;
        estadoActualCoroutine.Stop();
        estadoActualCoroutine = null;
        foreach (var thing in currentState?.Objetos ?? []) Tweens.Kill(thing.Objeto.Transform, complete: true);
        currentState = null;
    }

    public void DetenerEstadoActual() => StopState();

    public IEnumerator<Wait> EjecutarEstado(ObjectState estado)
    {
        do
        {
            currentState = estado;
            foreach (var thing in estado.Objetos)
            {
                var place = thing.Objeto.Transform;
                Animate(thing.AnimacionEscala, v => place.Scale = v, (v, seconds) => place.ScaleTo(v, seconds));
                Animate(thing.AnimacionPosicion, v => place.Position = v, (v, seconds) => place.MoveTo(v, seconds));
                Animate(thing.AnimacionRotacion, v => place.Angle = v, (v, seconds) => place.TurnTo(v, seconds));
                if (thing.Objeto.Get<IHasTint>() is { } tinted)
                    Animate(thing.AnimacionColor, v => tinted.Tint = v, (v, seconds) => tinted.TintTo(v, seconds));
                if (thing.AnimacionActivacionObjeto is { } switching)
                {
                    thing.Objeto.Active = switching.EstadoInicial;
                    yield return Wait.Seconds(switching.Duracion);
                    thing.Objeto.Active = switching.EstadoFinal;
                }
                if (thing.ActivarParticleSystem) thing.Objeto.Get<ParticleEmitter>()?.Play();
            }
            yield return Wait.Seconds(estado.DelayAntesDeReiniciar);
        }
        while (estado.RepetirEnLoop);
    }

    private static void Animate<T>(ValueAnimation<T>? animation, Action<T> set, Func<T, float, Tween> tween) where T : struct
    {
        if (animation == null) return;
        var (initial, middle, last) = animation.Values;
        set(initial);
        if (!animation.UsarIntermedio)
        {
            tween(last, animation.Duracion);
            return;
        }
        tween(middle, animation.Duracion / 2).OnComplete(() => tween(last, animation.Duracion / 2));
    }
}
