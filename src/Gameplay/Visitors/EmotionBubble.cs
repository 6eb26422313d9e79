namespace Fernhallow;

/// <summary>Creates the animated sprites of emotions that pop up over a figure's head.</summary>
public static class EmotionBubble
{
    /// <summary>Height of the sprite above the figure's feet in world units, for a figure of size 1.</summary>
    public const float Height = 0.72f;

    /// <summary>
    /// Creates an object whose sprite pops up each time the object is activated. The object has to be placed at the figure's feet.
    /// </summary>
    /// <param name="emotion">"Joy", "Star", "Sad", "Impact" or "Flowers".</param>
    public static SceneObject Compose(string emotion)
    {
        var picture = new SceneObject("Picture");
        foreach (var part in Sprites.Parts("emotion-" + emotion.ToLowerInvariant()))
        {
            var sprite = new SpriteRenderer { Sprite = part, Lit = false };
            picture.Children.Add(new SceneObject(part.Name.Split('/')[^1]) { Components = { sprite } });
        }
        picture.Components.Add(new Animator { Machine = Resources.Load<AnimationMachine>("Animations/Emotion") });
        var above = new SceneObject("Above")
        {
            Position = new Vector2(0, Height),
            Components = { new SortingGroup() },
            Children = { picture },
        };
        return new SceneObject(emotion) { Children = { above } };
    }
}
