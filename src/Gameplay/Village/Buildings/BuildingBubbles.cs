namespace Fernhallow;

/// <summary>Creates the bubbles and countdowns that hang over buildings.</summary>
internal static class BuildingBubbles
{
    private const float Width = 186;
    private const float Height = 46;

    /// <summary>Largest distance by which a bubble may be lowered, in world units. Further down, it would hide its own building.</summary>
    private const float MaxBubbleLowering = 0.5f;

    /// <summary>Creates a bubble that shows a sprite and can be tapped. It is hidden at first.</summary>
    internal static SceneObject Bubble(string name, Sprite? sprite)
    {
        var bubble = Ui.IconButton("icon-bubble", null, RectLayout.At(0.5f, 0, 96, 96)).Named(name);
        bubble.Children.Add(Ui.Image(sprite, RectLayout.Center(54, 54, 0, 9)));
        return bubble.With(new LabelPlacement { IsFixed = true, MaxLowering = MaxBubbleLowering }).Hidden();
    }

    /// <summary>
    /// Creates a strip of paper for the remaining time. It is hidden at first. A tap on the strip counts as a tap on the building.
    /// </summary>
    /// <param name="maxLowering">Largest distance by which the strip may be lowered in front of the building, in world units.</param>
    internal static (SceneObject Strip, Label Text, DovrinFeedbacks States) Countdown(string name, float maxLowering)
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
        strip.With(new Group(), new LabelPlacement { MaxLowering = maxLowering }, tap);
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
