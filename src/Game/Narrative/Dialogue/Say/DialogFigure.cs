using Fernhallow.Visitors;

namespace Fernhallow.Narrative;

/// <summary>The speaker, alive: a figure that stands on a stage of its own and is filmed into the dialog.</summary>
public sealed class DialogFigure : Component
{
    private const int Pixels = 640;
    private static readonly Vector2 _backstage = new(-600, -600); // no camera of the village comes here

    private static int _stages;
    private static readonly ResetAtRestart _reset = new(static () => _stages = 0);

    private ZeltCharacter? _shown;
    private SceneObject? _set;
    private Figure? _figure;

    /// <summary>Shows what the stage's camera films.</summary>
    public StageImage Screen { get; init; } = null!; // composed with it

    /// <summary>Half the height that is filmed, in units of the world.</summary>
    public float LensSize { get; init; } = 0.36f;

    public bool LooksLeft { get; init; }

    /// <param name="character">Null, or one without a figure, for an empty stage.</param>
    public void Show(ZeltCharacter? character)
    {
        var isEmpty = character?.Figure == null;
        Screen.Owner.Active = !isEmpty;
        if (character == _shown) return;
        _shown = character;
        _set?.Destroy();
        (_set, _figure) = (null, null);
        if (isEmpty) return;
        var stage = new Stage(Pixels, Pixels);
        var actor = character!.Figure!();
        _set = Scenes.Add(new SceneObject("Speaker")
        {
            Position = _backstage + new Vector2(_stages++ % 8 * 20, 0),
            Children = { actor, new SceneObject("Camera") { Position = new Vector2(0, 0.4f),
                Components = { new Camera { LensSize = LensSize, Stage = stage } } } },
        });
        Screen.Texture = stage;
        _figure = actor.Get<Figure>();
        if (_figure != null) (_figure.Lit, _figure.LooksLeft) = (false, LooksLeft);
        else foreach (var sprite in actor.GetBelow<SpriteRenderer>(inactive: true)) sprite.Lit = false;
    }

    public void SetMood(string mood) => _figure?.Mood = mood;

    protected override void OnEnabled() => _set?.Active = true;

    protected override void OnDisabled()
    {
        if (_set.Alive()) _set.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (_set.Alive()) _set.Destroy();
    }
}
