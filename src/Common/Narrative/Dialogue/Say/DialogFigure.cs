namespace Fernhallow;

/// <summary>
/// Shows the speaker of a dialogue as an animated figure. The figure stands outside the map, where a camera of its own renders it into
/// <see cref="Screen"/>.
/// </summary>
public sealed class DialogFigure : Component
{
    private static readonly Vector2 _position = new(-600, -600); // outside the map, where the player can't tap the figure

    private readonly RenderTexture _renderTexture = new();
    private ZeltCharacter? _shown;
    private SceneObject? _scene;
    private Figure? _figure;

    /// <summary>The image in the dialogue that shows the figure.</summary>
    public RenderTextureImage Screen { get; init; } = null!; // set by DialogTemplates

    /// <summary>Half of the visible height, in units of the world.</summary>
    public float OrthographicSize { get; init; } = 0.36f;

    public bool LooksLeft { get; init; }

    /// <param name="character">The speaker. The image is hidden if this is null or has no figure.</param>
    public void Show(ZeltCharacter? character)
    {
        var isEmpty = character?.Figure == null;
        Screen.Owner.Active = !isEmpty;
        if (character == _shown) return;
        _shown = character;
        _scene?.Destroy();
        (_scene, _figure) = (null, null);
        if (isEmpty) return;
        var actor = character!.Figure!();
        _scene = new SceneObject("Speaker") { Position = _position, Components = { new IsolatedRendering() }, Children = { actor } };
        _scene.Children.Add(new SceneObject("Camera")
        {
            Position = new Vector2(0, 0.4f),
            Components = { new Camera { OrthographicSize = OrthographicSize, Target = _renderTexture, Subject = _scene, Unlit = true } },
        });
        Scenes.Add(_scene);
        Screen.Texture = _renderTexture;
        _figure = actor.Get<Figure>();
        _figure?.LooksLeft = LooksLeft;
    }

    public void SetMood(string mood) => _figure?.Mood = mood;

    protected override void OnEnabled() => _scene?.Active = true;

    protected override void OnDisabled()
    {
        if (_scene.Alive()) _scene.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (_scene.Alive()) _scene.Destroy();
    }
}
