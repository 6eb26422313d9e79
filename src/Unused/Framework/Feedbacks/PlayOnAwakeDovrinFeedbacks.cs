/*
 * Activates one state by its index in OnStarted, but only after checking that a feedback is
 * assigned and that the index lies from 0 to Estados.Count - 1; otherwise it just logs an error.
 */
namespace Fernhallow;

/// <summary>Plays a state of a feedback when the scene begins.</summary>
public sealed class PlayOnAwakeDovrinFeedbacks : Component
{
    public DovrinFeedbacks? dovrinFeedbacks { get; set; }
    public int estadoAActivarEnInicio { get; set; }

    protected override void OnStarted()
    {
        if (dovrinFeedbacks == null) Log.Error("PlayOnAwakeDovrinFeedbacks: No se ha asignado DovrinFeedbacks.");
        else if (estadoAActivarEnInicio < 0 || estadoAActivarEnInicio >= dovrinFeedbacks.Estados.Count)
            Log.Error("PlayOnAwakeDovrinFeedbacks: \uFFFDndice de estado fuera de rango.");
        else dovrinFeedbacks.ActivarEstado(estadoAActivarEnInicio);
    }
}
