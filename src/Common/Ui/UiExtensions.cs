namespace Fernhallow;

/// <summary>Finishing touches on what <see cref="Ui"/> made, so that a composition stays one expression.</summary>
public static class UiExtensions
{
    extension(SceneObject made)
    {
        public SceneObject Named(string name)
        {
            made.Name = name;
            return made;
        }

        public SceneObject At(RectLayout rect)
        {
            made.Rect = rect;
            return made;
        }

        /// <summary>Its picture takes a tone that others may share.</summary>
        public SceneObject Toned(Palette palette, string tone)
        {
            var image = made.Get<Image>()!;
            (image.Palette, image.ColorName) = (palette, tone);
            return made;
        }

        public SceneObject With(params ReadOnlySpan<Component> components)
        {
            foreach (var component in components) made.Components.Add(component);
            return made;
        }

        public SceneObject Holding(params IEnumerable<SceneObject> children)
        {
            made.Children.Add(children);
            return made;
        }

        public SceneObject Turned(float degrees)
        {
            made.Transform.Angle = degrees;
            return made;
        }

        public SceneObject Sized(float scale)
        {
            made.Transform.Scale = new Vector2(scale);
            return made;
        }

        public SceneObject Hidden()
        {
            made.Active = false;
            return made;
        }

        /// <summary>It says "no" to what the player has tried.</summary>
        public void ShakeHead(float degrees = 3)
        {
            Zelt.AudioManager?.PlaySoundOneShotByName("NotAllowed_SFX_UI");
            made.Shake(degrees);
        }

        /// <summary>It trembles around its pivot and comes to rest. What else moves it goes on.</summary>
        public void Shake(float degrees, float seconds = 0.55f)
        {
            const float timesASecond = 4.5f;
            Tweens.Kill(made);
            Turn(0);
            Tweens.To(made, static () => 0, Turn, 1, seconds).With(Ease.Linear).Unscaled();

            void Turn(float way) => made.Transform.Angle = degrees * (way - 1) * MathF.Cos(way * seconds * timesASecond * MathF.Tau);
        }

        /// <summary>The label on this object, or the first one below it.</summary>
        public Label Label() => Part<Label>(made);

        /// <summary>The button on this object, or the first one below it.</summary>
        public Button Button() => Part<Button>(made);

        /// <summary>The child with this name or path, which has to be there.</summary>
        public SceneObject Part(string path) =>
            made.Child(path) ?? throw new InvalidOperationException($"\"{made.Name}\" has no \"{path}\".");

        /// <summary>A component on this object, or the first one below it, sleeping ones too.</summary>
        public T Part<T>() where T : class =>
            made.GetBelow<T>(includeInactive: true) is [var first, ..]
                ? first
                : throw new InvalidOperationException($"\"{made.Name}\" holds no {typeof(T).Name}.");
    }
}
