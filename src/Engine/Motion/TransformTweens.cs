namespace Fernhallow.Engine;

/// <summary>Tweens of an object's place. Their target is the <see cref="Transform"/>.</summary>
public static class TransformTweens
{
    extension(Transform place)
    {
        /// <remarks>A rectangle keeps to its anchor, also when the window changes its shape on the way.</remarks>
        public Tween MoveTo(Vector2 to, float seconds, float delay = 0) => place.IsRect
            ? place.OffsetTo(to - place.Position + place.Offset, seconds, delay)
            : Tweens.To(place, () => place.Position, v => place.Position = v, to, seconds, delay);

        public Tween MoveWorldTo(Vector2 to, float seconds, float delay = 0) =>
            Tweens.To(place, () => place.WorldPosition, v => place.WorldPosition = v, to, seconds, delay);

        /// <inheritdoc cref="MoveTo"/>
        public Tween MoveXTo(float to, float seconds, float delay = 0) => place.IsRect
            ? Tweens.To(place, () => place.Offset.X, v => place.Offset = place.Offset with { X = v },
                to - place.Position.X + place.Offset.X, seconds, delay)
            : Tweens.To(place, () => place.Position.X, v => place.Position = place.Position with { X = v }, to, seconds, delay);

        /// <inheritdoc cref="MoveTo"/>
        public Tween MoveYTo(float to, float seconds, float delay = 0) => place.IsRect
            ? Tweens.To(place, () => place.Offset.Y, v => place.Offset = place.Offset with { Y = v },
                to - place.Position.Y + place.Offset.Y, seconds, delay)
            : Tweens.To(place, () => place.Position.Y, v => place.Position = place.Position with { Y = v }, to, seconds, delay);

        /// <summary>Tweens the distance from the anchor of a UI rectangle.</summary>
        public Tween OffsetTo(Vector2 to, float seconds, float delay = 0) =>
            Tweens.To(place, () => place.Offset, v => place.Offset = v, to, seconds, delay);

        public Tween ScaleTo(float to, float seconds, float delay = 0) => place.ScaleTo(new Vector2(to), seconds, delay);

        public Tween ScaleTo(Vector2 to, float seconds, float delay = 0) =>
            Tweens.To(place, () => place.Scale, v => place.Scale = v, to, seconds, delay);

        /// <summary>Turns the shorter way round.</summary>
        public Tween TurnTo(float to, float seconds, float delay = 0) =>
            Tweens.Start(place, new TweenValue<float>(
                () => place.Angle, v => place.Angle = v, to, InterpolateAngle, static (a, b) => MathF.Abs(AngleDifference(a, b))), seconds,
                delay);
    }

    private static float AngleDifference(float from, float to) => (((to - from) % 360) + 540) % 360 - 180;

    private static float InterpolateAngle(float from, float to, float progress) => from + AngleDifference(from, to) * progress;
}
