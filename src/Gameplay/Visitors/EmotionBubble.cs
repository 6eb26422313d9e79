namespace Fernhallow;

/// <summary>The pictures of feelings that pop up over a head.</summary>
public static class EmotionBubble
{
    /// <summary>How high above the feet a picture hangs, for a figure of size 1.</summary>
    public const float Height = 0.72f;

    /// <summary>A picture that pops up whenever it is switched on. Its own place is between the feet of whoever feels so.</summary>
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
