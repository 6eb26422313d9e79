namespace Fernhallow;

/// <summary>Two places off the village's map where figures stand for the wardrobe's mirror, each with a camera of its own.</summary>
internal static class WardrobeStages
{
    /// <summary>Half the height that is filmed: from below the feet to above the highest hat.</summary>
    private const float Lens = 0.63f;
    private const float Floor = 0.1f;

    /// <summary>Pixels of the screen for one unit of the world.</summary>
    private const float Scale = 554;

    /// <summary>No camera of the village comes here.</summary>
    private static readonly Vector2 _backstage = new(-600, -700);

    private static readonly ResetAtRestart _reset = new(static () => (Avatar, Neighbour) = (new Stage(), new Stage()));

    /// <summary>Where on its stage a figure stands.</summary>
    internal static Vector2 Place { get; } = new(0.075f, 0.085f);

    internal static Stage Avatar { get; private set; } = new();
    internal static Stage Neighbour { get; private set; } = new();

    /// <summary>Shows a stage so that the figure stands at a point of its parent, seen from the middle.</summary>
    /// <param name="size">1 fills the wardrobe's room.</param>
    internal static SceneObject Mirror(float y, out StageImage image, float size = 1)
    {
        image = new StageImage { Texture = Avatar, TakesTouches = false };
        var scale = Scale * size;
        return new SceneObject("Figure")
        {
            Rect = RectLayout.Center(scale, 2 * Lens * scale, 0, y + (Lens - Floor) * scale),
            Components = { image },
        };
    }

    internal static SceneObject Compose() => new("Wardrobe stages")
    {
        Position = _backstage,
        Children =
        {
            Theatre(0, Avatar, static (spot, camera) => new AvatarVisualizerController
            {
                _CharacterSpawnContainer = spot,
                _Camera = camera,
            }),
            Theatre(20, Neighbour, static (spot, camera) => new CharacterVisualizerController
            {
                _CharacterSpawnContainer = spot,
                _Camera = camera,
                _CharactersDatabase = Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!,
            }),
        },
    };

    private static SceneObject Theatre(float x, Stage film, Func<SceneObject, SceneObject, Component> director)
    {
        var spot = new SceneObject("Spot");
        var theatre = new SceneObject("Theatre") { Position = new Vector2(x, 0), Components = { new Backstage() }, Children = { spot } };
        var camera = new SceneObject("Camera")
        {
            Position = Place + new Vector2(0, Lens - Floor),
            Components = { new Camera { LensSize = Lens, Stage = film, Subject = theatre, Unlit = true } },
        };
        theatre.Children.Add(camera);
        theatre.Components.Add(director(spot, camera));
        return theatre;
    }
}
