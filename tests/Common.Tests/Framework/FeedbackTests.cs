/*
 * Runs feedback states on two plain scene objects and checks their position and activity at chosen
 * moments of game time. AddFeedbacks spawns the component with both objects as its children, and
 * Swing describes a movement of the bell. A state has to be played before time is advanced.
 */
namespace Fernhallow.Tests;

public sealed class FeedbackTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly SceneObject _bell = new("bell");
    private readonly SceneObject _lamp = new("lamp");

    public void Dispose() => _game.Dispose();

    private DovrinFeedbacks AddFeedbacks(params ObjectState[] states)
    {
        var feedbacks = new DovrinFeedbacks { Estados = states };
        _game.Spawn(new SceneObject("feedbacks") { Components = { feedbacks }, Children = { _bell, _lamp } });
        return feedbacks;
    }

    /// <summary>
    /// Moves the bell to x = 4 within 2 seconds, by way of x = 10 if throughMiddle is set.
    /// </summary>
    private AnimacionObjeto Swing(bool throughMiddle) => new()
    {
        Objeto = _bell,
        AnimacionPosicion = new AnimacionPosicion
        {
            PosicionIntermedia = new Vector2(10, 0), PosicionFinal = new Vector2(4, 0),
            Duracion = 2, UsarIntermedio = throughMiddle
        },
    };

    [Fact]
    public void An_animation_passes_its_middle_value_and_jumps_to_its_end_value_when_stopped()
    {
        var feedbacks = AddFeedbacks(new ObjectState { NombreEstado = "Green", Objetos = [Swing(throughMiddle: true)] });
        feedbacks.PlayState("Green");
        _game.Run(1);
        // One of the two seconds has passed, so the bell is at the middle value, beyond its end
        // value.
        Assert.Equal(10, _bell.Position.X, 0.2f);
        feedbacks.StopState();
        Assert.Equal(4, _bell.Position.X);

        // An unknown name and an index out of range are logged, not thrown. With one state, 0 is
        // the only valid index.
        _game.Expect("Nombre de estado no encontrado.");
        feedbacks.PlayState("Blue");
        _game.Expect("ndice de estado fuera de rango.");
        feedbacks.ActivarEstado(1);
    }

    [Fact]
    public void A_delayed_activation_also_delays_the_next_animation_of_a_loop()
    {
        // The lamp goes off at once and on after 3 seconds. It comes before the swing in the list,
        // so the bell has to wait for it.
        var switching = new AnimacionObjeto { Objeto = _lamp, AnimacionActivacionObjeto = new AnimacionActivacionObjeto(false, true, 3) };
        var feedbacks = AddFeedbacks(
            new ObjectState
            {
                NombreEstado = "Idle", RepetirEnLoop = true,
                DelayAntesDeReiniciar = 2, Objetos = [switching, Swing(throughMiddle: false)]
            });
        feedbacks.PlayState("Idle");
        _game.Run(2.9f);
        Assert.False(_lamp.Active);
        Assert.Equal(0, _bell.Position.X);
        _game.Run(2);
        Assert.True(_lamp.Active);
        Assert.Equal(4, _bell.Position.X, 0.1f);
        // The lamp is off again at 5.2 seconds, so the loop restarted after about 5: the 3 seconds
        // of waiting plus the delay of 2. The swing, which also takes 2 seconds, runs during that
        // delay and doesn't add to it.
        _game.Run(0.3f);
        Assert.False(_lamp.Active);
    }
}
