namespace Fernhallow;

/// <summary>The speaker, alive: a figure that stands on a stage of its own and is filmed into the dialog.</summary>
public sealed class DialogFigure : Component
{
    private static readonly Vector2 _place = new(-600, -600); // off the map, where nobody taps it

    private readonly Stage _stage = new();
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
        var actor = character!.Figure!();
        _set = new SceneObject("Speaker") { Position = _place, Components = { new Backstage() }, Children = { actor } };
        _set.Children.Add(new SceneObject("Camera")
        {
            Position = new Vector2(0, 0.4f),
            Components = { new Camera { LensSize = LensSize, Stage = _stage, Subject = _set, Unlit = true } },
        });
        Scenes.Add(_set);
        Screen.Texture = _stage;
        _figure = actor.Get<Figure>();
        _figure?.LooksLeft = LooksLeft;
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
