namespace Fernhallow;

/// <summary>
/// Methods that change an object and return it, so that a whole window can be built in one expression. The objects usually come from
/// <see cref="Ui"/>.
/// </summary>
public static class UiExtensions
{
    extension(SceneObject sceneObject)
    {
        public SceneObject Named(string name)
        {
            sceneObject.Name = name;
            return sceneObject;
        }

        public SceneObject At(RectLayout rect)
        {
            sceneObject.Rect = rect;
            return sceneObject;
        }

        /// <summary>Gives the object's image a colour from a palette, which other images can share.</summary>
        public SceneObject Toned(Palette palette, string tone)
        {
            var image = sceneObject.Get<Image>()!;
            (image.Palette, image.ColorName) = (palette, tone);
            return sceneObject;
        }

        public SceneObject With(params ReadOnlySpan<Component> components)
        {
            foreach (var component in components) sceneObject.Components.Add(component);
            return sceneObject;
        }

        public SceneObject Holding(params IEnumerable<SceneObject> children)
        {
            sceneObject.Children.Add(children);
            return sceneObject;
        }

        public SceneObject Turned(float degrees)
        {
            sceneObject.Transform.Angle = degrees;
            return sceneObject;
        }

        public SceneObject Sized(float scale)
        {
            sceneObject.Transform.Scale = new Vector2(scale);
            return sceneObject;
        }

        public SceneObject Hidden()
        {
            sceneObject.Active = false;
            return sceneObject;
        }

        /// <summary>Shakes the object and plays a sound, to show that the player's action isn't possible.</summary>
        public void ShakeHead(float degrees = 3)
        {
            Zelt.AudioManager?.PlaySoundOneShotByName("NotAllowed_SFX_UI");
            sceneObject.Shake(degrees);
        }

        /// <summary>
        /// Turns the object quickly to and fro around its pivot, until it comes to rest. Other animations of the object continue.
        /// </summary>
        public void Shake(float degrees, float seconds = 0.55f)
        {
            const float timesASecond = 4.5f;
            Tweens.Kill(sceneObject);
            Turn(0);
            Tweens.To(sceneObject, static () => 0, Turn, 1, seconds).With(Ease.Linear).Unscaled();

            void Turn(float progress) =>
            sceneObject.Transform.Angle = degrees * (progress - 1) * MathF.Cos(progress * seconds * timesASecond * MathF.Tau);
        }

        /// <summary>Returns the label on this object. If there is none, returns the first label on a descendant.</summary>
        public Label Label() => Part<Label>(sceneObject);

        /// <summary>Returns the button on this object. If there is none, returns the first button on a descendant.</summary>
        public Button Button() => Part<Button>(sceneObject);

        /// <summary>Returns the child with this name or path. An exception is thrown if there is none.</summary>
        public SceneObject Part(string path) =>
            sceneObject.Child(path) ?? throw new InvalidOperationException($"\"{sceneObject.Name}\" has no \"{path}\".");

        /// <summary>
        /// Returns the component on this object. If there is none, returns the first one on a descendant, even if that object is inactive.
        /// </summary>
        public T Part<T>() where T : class =>
            sceneObject.GetBelow<T>(includeInactive: true) is [var first, ..]
                ? first
                : throw new InvalidOperationException($"\"{sceneObject.Name}\" has no {typeof(T).Name}.");
    }
}
