/*
 * Plays visual states on scene objects and holds a few small components that start them or work
 * beside them. PlayState and ActivarEstado both stop the running routine, look a state up by name
 * or index, and run EjecutarEstado, which goes through the objects of the state and hands each
 * value animation to Animate. The routine and the state it last began are kept in fields, so that
 * StopState can end both. Two starter components call in from their own lifecycle hooks; the
 * follower and the web link stand alone.
 */
namespace Fernhallow.Framework;

/// <summary>Plays named states, such as a countdown that turns yellow and then green.</summary>
public sealed class DovrinFeedbacks : Component
{
    private Routine? estadoActualCoroutine;
    private ObjectState? currentState;

    public IReadOnlyList<ObjectState> Estados { get; init; } = [];

    /// <summary>
    /// Built on the first read and kept. Names are matched by exact case, and two states of the
    /// same name make ToDictionary throw at that first read, not when the list is set.
    /// </summary>
    public IReadOnlyDictionary<string, ObjectState> StatesByName => field ??= Estados.ToDictionary(static e => e.NombreEstado, StringComparer.Ordinal);

    public void PlayState(string stateName)
    {
        // The old routine stops before the name is checked, so an empty or unknown name also ends
        // what was playing and starts nothing new.
        estadoActualCoroutine?.Stop();
        if (string.IsNullOrEmpty(stateName)) Log.Error("Nombre de estado vacio.");
        else if (!StatesByName.TryGetValue(stateName, out var state)) Log.Error("Nombre de estado no encontrado.");
        else estadoActualCoroutine = Run(EjecutarEstado(state));
    }

    public void ActivarEstado(int indiceEstado)
    {
        estadoActualCoroutine?.Stop();
        // With three states, 0 to 2 play; -1 and 3 only log, after the running routine has been
        // stopped.
        if (indiceEstado >= 0 && indiceEstado < Estados.Count) estadoActualCoroutine = Run(EjecutarEstado(Estados[indiceEstado]));
        else Log.Error("\uFFFDndice de estado fuera de rango.");
    }

    /// <summary>Ends the state; what it moves jumps to the end of its way.</summary>
    public void StopState()
    {
        // The field stays set when a state runs out by itself, so a stop after that still
        // completes movements that outlast the routine. A second stop in a row returns here.
        if (estadoActualCoroutine == null) return;
        estadoActualCoroutine.Stop();
        estadoActualCoroutine = null;
        foreach (var thing in currentState?.Objetos ?? []) Tweens.Kill(thing.Objeto.Transform, complete: true);
        currentState = null;
    }

    public void DetenerEstadoActual() => StopState();

    /// <summary>
    /// Objects start in list order. One with an activation switch holds back those after it: if the
    /// first switches for 0.5 seconds, the second begins only 0.5 seconds later. Value animations
    /// run beside the routine and are not waited for.
    /// </summary>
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
                if (thing.Objeto.Get<ITinted>() is { } tinted) Animate(thing.AnimacionColor, v => tinted.Tint = v, (v, seconds) => tinted.TintTo(v, seconds));
                if (thing.AnimacionActivacionObjeto is { } switching)
                {
                    thing.Objeto.Active = switching.EstadoInicial;
                    yield return Wait.Seconds(switching.Duracion);
                    thing.Objeto.Active = switching.EstadoFinal;
                }
                if (thing.ActivarParticleSystem) thing.Objeto.Get<ParticleEmitter>()?.Play();
            }
            // The pause counts from the start of the last object's animations, or from the end of
            // its switch, not from the end of the tweens. It is also the one yield that every pass
            // reaches, so a looping state without switches gives control back here.
            yield return Wait.Seconds(estado.DelayAntesDeReiniciar);
        }
        while (estado.RepetirEnLoop);
    }

    /// <summary>
    /// A missing animation leaves the property untouched. Otherwise the initial value is set at
    /// once, before any tween runs.
    /// </summary>
    private static void Animate<T>(Animacion<T>? animation, Action<T> set, Func<T, float, Tween> tween) where T : struct
    {
        if (animation == null) return;
        var (initial, middle, last) = animation.Values;
        set(initial);
        if (!animation.UsarIntermedio)
        {
            tween(last, animation.Duracion);
            return;
        }
        // The time is split evenly: with Duracion 2, one second goes to the middle value and one
        // to the last. The second tween is made only when the first completes.
        tween(middle, animation.Duracion / 2).OnComplete(() => tween(last, animation.Duracion / 2));
    }
}

/// <summary>Plays a state when the scene begins.</summary>
public sealed class PlayOnAwakeDovrinFeedbacks : Component
{
    public DovrinFeedbacks? dovrinFeedbacks { get; set; }
    public int estadoAActivarEnInicio { get; set; }

    protected override void OnStarted()
    {
        if (dovrinFeedbacks == null) Log.Error("PlayOnAwakeDovrinFeedbacks: No se ha asignado DovrinFeedbacks.");
        else if (estadoAActivarEnInicio < 0 || estadoAActivarEnInicio >= dovrinFeedbacks.Estados.Count) Log.Error("PlayOnAwakeDovrinFeedbacks: \uFFFDndice de estado fuera de rango.");
        else dovrinFeedbacks.ActivarEstado(estadoAActivarEnInicio);
    }
}

/// <summary>Plays a state as long as it is enabled.</summary>
public sealed class PlayOnEnableDovrinFeedbacks : Component
{
    public DovrinFeedbacks? dovrinFeedbacks { get; set; }
    public string stateName { get; set; } = "";

    protected override void OnEnabled() => Feedbacks()?.PlayState(stateName);

    protected override void OnDisabled() => Feedbacks()?.StopState();

    /// <summary>
    /// Logs when nothing is assigned and returns null, which lets both hooks skip their call.
    /// </summary>
    private DovrinFeedbacks? Feedbacks()
    {
        if (dovrinFeedbacks == null) Log.Error("PlayOnEnableDovrinFeedbacks: No se ha asignado DovrinFeedbacks.");
        return dovrinFeedbacks;
    }
}

/// <summary>Takes over place, angle and size of another object.</summary>
public sealed class DovrinObjectFollower : Component
{
    public SceneObject? target { get; set; }
    public bool followPosition { get; set; } = true;
    public bool followRotation { get; set; } = true;
    public bool followScale { get; set; } = true;

    protected override void OnFrame()
    {
        // Without a living target the object stays where it last was.
        if (!target.Alive()) return;
        if (followPosition) Owner.Transform.WorldPosition = target.Transform.WorldPosition;
        if (followRotation) Owner.Transform.WorldAngle = target.Transform.WorldAngle;
        if (followScale) Owner.Transform.Scale = target.Transform.Scale;
    }
}

/// <summary>Opens an address when its button is bound to it.</summary>
public sealed class DovrinButtonWebLink : Component
{
    public string url { get; set; } = "";

    public void OnButtonClick() => App.OpenAddress(url);
}
