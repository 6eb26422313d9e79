namespace Fernhallow;

/// <summary>
/// Builds two scenes outside the village's map, in which figures stand for the preview in the wardrobe. Each scene has its own camera.
/// </summary>
internal static class WardrobePreviews
{
    /// <summary>
    /// Half the height of the camera's view, in world units. The view reaches from below the feet to above the highest hat.
    /// </summary>
    private const float OrthographicSize = 0.63f;
    private const float Floor = 0.1f;

    /// <summary>Number of screen pixels for one world unit.</summary>
    private const float Scale = 554;

    /// <summary>Position that is never visible to the village's camera.</summary>
    private static readonly Vector2 _offMapPosition = new(-600, -700);

    private static readonly ResetAtRestart _reset =
    new(static () => (Avatar, NeighbourTexture) = (new RenderTexture(), new RenderTexture()));

    /// <summary>Position of a figure within its scene.</summary>
    internal static Vector2 Place { get; } = new(0.075f, 0.085f);

    internal static RenderTexture Avatar { get; private set; } = new();
    internal static RenderTexture NeighbourTexture { get; private set; } = new();

    /// <summary>
    /// Creates the image that shows a preview. The figure's feet are at the height <paramref name="y"/>, measured from the middle of the
    /// parent.
    /// </summary>
    /// <param name="size">Size factor; 1 fills the room in the wardrobe.</param>
    internal static SceneObject Mirror(float y, out RenderTextureImage image, float size = 1)
    {
        image = new RenderTextureImage { Texture = Avatar, TakesTouches = false };
        var scale = Scale * size;
        return new SceneObject("Figure")
        {
            Rect = RectLayout.Center(scale, 2 * OrthographicSize * scale, 0, y + (OrthographicSize - Floor) * scale),
            Components = { image },
        };
    }

    internal static SceneObject Compose() => new("Wardrobe stages")
    {
        Position = _offMapPosition,
        Children =
        {
            PreviewScene(0, Avatar, static (spot, camera) => new AvatarVisualizerController
            {
                _CharacterSpawnContainer = spot,
                _Camera = camera,
            }),
            PreviewScene(20, NeighbourTexture, static (spot, camera) => new CharacterVisualizerController
            {
                _CharacterSpawnContainer = spot,
                _Camera = camera,
                _CharactersDatabase = Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!,
            }),
        },
    };

    private static SceneObject PreviewScene(float x, RenderTexture texture, Func<SceneObject, SceneObject, Component> director)
    {
        var spot = new SceneObject("Spot");
        var theatre =
            new SceneObject("Theatre") { Position = new Vector2(x, 0), Components = { new IsolatedRendering() }, Children = { spot } };
        var camera = new SceneObject("Camera")
        {
            Position = Place + new Vector2(0, OrthographicSize - Floor),
            Components = { new Camera { OrthographicSize = OrthographicSize, Target = texture, Subject = theatre, Unlit = true } },
        };
        theatre.Children.Add(camera);
        theatre.Components.Add(director(spot, camera));
        return theatre;
    }
}
