namespace Fernhallow;

/// <summary>The bubbles and countdowns that hang over buildings.</summary>
internal static class BuildingBubbles
{
    private const float Width = 186;
    private const float Height = 46;

    /// <summary>How far a bubble may come down: its building still shows beside it.</summary>
    private const float MaxBubbleLowering = 0.5f;

    /// <summary>A bubble with a picture in it, which can be tapped. It begins hidden.</summary>
    internal static SceneObject Bubble(string name, Sprite? picture)
    {
        var bubble = Ui.IconButton("icon-bubble", null, RectLayout.At(0.5f, 0, 96, 96)).Named(name);
        bubble.Children.Add(Ui.Image(picture, RectLayout.Center(54, 54, 0, 9)));
        return bubble.With(new LabelPlacement { IsFixed = true, MaxLowering = MaxBubbleLowering }).Hidden();
    }

    /// <summary>Time left on a strip of paper, which belongs to the building when it is tapped. It begins hidden.</summary>
    /// <param name="lowest">How far it may come down before the building's walls.</param>
    internal static (SceneObject Strip, Label Text, DovrinFeedbacks States) Countdown(string name, float lowest)
    {
        var text = Ui.Text("", RectLayout.Fill(10, 2, 10, 6), 22);
        var plate = Ui.Container("Plate", RectLayout.Fill(), text)
            .With(new Image { Sprite = Sprites.Get("ui-counter"), TakesTouches = false });
        var strip = Ui.Container(name, RectLayout.At(0.5f, 0, Width, Height), plate).Hidden();
        var states = new DovrinFeedbacks
        {
            Estados =
            [
                State("Idle", plate, Color.White, 1),
                State("Yellow", plate, Color.Hex("#FFE9A8"), 1.05f),
                State("Green", plate, Color.Hex("#CDEFA6"), 1.1f),
            ],
        };
        strip.Components.Add(states);
        var tap = new TapArea { Rect = new RectF(new Vector2(-Width / 2, 0), new Vector2(Width / 2, Height)), HasPriority = true };
        strip.With(new Group(), new LabelPlacement { MaxLowering = lowest }, tap);
        return (strip, text.Label(), states);
    }

    private static ObjectState State(string name, SceneObject plate, Color color, float beat) => new()
    {
        NombreEstado = name,
        RepetirEnLoop = beat > 1,
        DelayAntesDeReiniciar = 0.8f,
        Objetos =
        [
            new AnimacionObjeto
            {
                Objeto = plate,
                AnimacionColor = new AnimacionColor { ColorInicial = color, ColorFinal = color, Duracion = 0.1f },
                AnimacionEscala = new AnimacionEscala
                {
                    UsarIntermedio = true,
                    EscalaInicial = Vector2.One,
                    EscalaIntermedia = new Vector2(beat),
                    EscalaFinal = Vector2.One,
                    Duracion = 0.6f,
                },
            },
        ],
    };
}
