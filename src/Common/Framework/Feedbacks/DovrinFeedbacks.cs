/*
 * Plays a state as a coroutine: PlayState and ActivarEstado stop the routine they hold and run
 * EjecutarEstado for the chosen state. That routine goes through the state's objects in list
 * order, sets start values and launches tweens, which then run on beside it. It also records the
 * state in currentState, from which StopState learns whose transforms to complete.
 */
namespace Fernhallow;

/// <summary>Plays named animation states, such as a countdown that turns yellow and then green.</summary>
public sealed class DovrinFeedbacks : Component
{
    private Routine? estadoActualCoroutine;
    private ObjectState? currentState;

    public IReadOnlyList<ObjectState> Estados { get; init; } = [];

    /// <summary>
    /// Built on first access and then kept. Names match case-sensitively, and two states with the
    /// same name make ToDictionary throw.
    /// </summary>
    public IReadOnlyDictionary<string, ObjectState> StatesByName =>
        field ??= Estados.ToDictionary(static e => e.NombreEstado, StringComparer.Ordinal);

    public void PlayState(string stateName)
    {
        // Stopping comes before the name is checked, so an empty or unknown name also ends the
        // running routine.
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

    /// <summary>Stops the current state. Running movements jump to their end.</summary>
    public void StopState()
    {
        if (estadoActualCoroutine == null) return;
        estadoActualCoroutine.Stop();
        estadoActualCoroutine = null;
        foreach (var animated in currentState?.Objetos ?? []) Tweens.Kill(animated.Objeto.Transform, complete: true);
        currentState = null;
    }

    public void DetenerEstadoActual() => StopState();

    public IEnumerator<Wait> EjecutarEstado(ObjectState estado)
    {
        do
        {
            currentState = estado;
            foreach (var animated in estado.Objetos)
            {
                var transform = animated.Objeto.Transform;
                Animate(animated.AnimacionEscala, v => transform.Scale = v, (v, seconds) => transform.ScaleTo(v, seconds));
                Animate(animated.AnimacionPosicion, v => transform.Position = v, (v, seconds) => transform.MoveTo(v, seconds));
                Animate(animated.AnimacionRotacion, v => transform.Angle = v, (v, seconds) => transform.TurnTo(v, seconds));
                if (animated.Objeto.Get<IHasTint>() is { } tinted)
                    Animate(animated.AnimacionColor, v => tinted.Tint = v, (v, seconds) => tinted.TintTo(v, seconds));
                if (animated.AnimacionActivacionObjeto is { } switching)
                {
                    animated.Objeto.Active = switching.EstadoInicial;
                    // Holds up the whole list, not just this object: with a Duracion of 2, its
                    // particles and all later objects start 2 seconds later.
                    yield return Wait.Seconds(switching.Duracion);
                    animated.Objeto.Active = switching.EstadoFinal;
                }
                if (animated.ActivarParticleSystem) animated.Objeto.Get<ParticleEmitter>()?.Play();
            }
            // Tweens aren't awaited, so this delay counts from the moment the loop has launched
            // the last of them.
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
        // Each leg gets half the time: with a Duracion of 1, the middle value is reached after 0.5
        // seconds, and only then does the second tween start.
        tween(middle, animation.Duracion / 2).OnComplete(() => tween(last, animation.Duracion / 2));
    }
}
