/*
 * Builds two theatres far from the village, one for the player's avatar and one for a neighbour.
 * Each has a spot for the figure, a camera that films onto a Stage of its own, and a controller
 * that is given both. Theatre does the wiring they share, and the function passed to it makes the
 * controller, in which they differ.
 */
using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

/// <summary>Two places off the village's map where figures stand for the wardrobe's mirror, each with a camera of its own.</summary>
internal static class WardrobeStages
{
    private const float Lens = 0.74f;

    /// <summary>No camera of the village comes here.</summary>
    private static readonly Vector2 _backstage = new(-600, -700);

    /// <summary>Where on its stage a figure stands.</summary>
    internal static Vector2 Place { get; } = new(0.075f, 0.085f);

    internal static Stage Avatar { get; } = new(834, 1230);
    internal static Stage Neighbour { get; } = new(834, 1230);

    /// <summary>
    /// The theatres share one backstage, so the second stands 20 to the right of the first.
    /// </summary>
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
        // The camera stands 0.42 above the figure's place: 0.085 + 0.42 gives a height of 0.505,
        // at the same x of 0.075.
        var camera = new SceneObject("Camera")
        {
            Position = Place + new Vector2(0, 0.42f),
            Components = { new Camera { LensSize = Lens, Stage = film, Subject = theatre, Unlit = true } },
        };
        // The camera names the theatre as its Subject, so the theatre has to exist first and gets
        // the camera as a child only now.
        theatre.Children.Add(camera);
        theatre.Components.Add(director(spot, camera));
        return theatre;
    }
}
