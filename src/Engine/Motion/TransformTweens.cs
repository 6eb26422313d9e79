namespace Fernhallow.Engine;

/// <summary>Tweens for the position, scale and angle of an object. Their target is the <see cref="Transform"/>.</summary>
public static class TransformTweens
{
    extension(Transform transform)
    {
        /// <remarks>A UI rectangle moves relative to its anchor, so it arrives at the right place even if the window changes its shape
        /// meanwhile.</remarks>
        public Tween MoveTo(Vector2 to, float seconds, float delay = 0) => transform.IsRect
            ? transform.OffsetTo(to - transform.Position + transform.Offset, seconds, delay)
            : Tweens.To(transform, () => transform.Position, v => transform.Position = v, to, seconds, delay);

        public Tween MoveWorldTo(Vector2 to, float seconds, float delay = 0) =>
            Tweens.To(transform, () => transform.WorldPosition, v => transform.WorldPosition = v, to, seconds, delay);

        /// <inheritdoc cref="MoveTo"/>
        public Tween MoveXTo(float to, float seconds, float delay = 0) => transform.IsRect
            ? Tweens.To(transform, () => transform.Offset.X, v => transform.Offset = transform.Offset with { X = v },
                to - transform.Position.X + transform.Offset.X, seconds, delay)
            : Tweens.To(transform, () => transform.Position.X, v =>
                transform.Position = transform.Position with { X = v }, to, seconds, delay);

        /// <inheritdoc cref="MoveTo"/>
        public Tween MoveYTo(float to, float seconds, float delay = 0) => transform.IsRect
            ? Tweens.To(transform, () => transform.Offset.Y, v => transform.Offset = transform.Offset with { Y = v },
                to - transform.Position.Y + transform.Offset.Y, seconds, delay)
            : Tweens.To(transform, () => transform.Position.Y, v =>
                transform.Position = transform.Position with { Y = v }, to, seconds, delay);

        /// <summary>Tweens the distance of a UI rectangle from its anchor.</summary>
        public Tween OffsetTo(Vector2 to, float seconds, float delay = 0) =>
            Tweens.To(transform, () => transform.Offset, v => transform.Offset = v, to, seconds, delay);

        public Tween ScaleTo(float to, float seconds, float delay = 0) => transform.ScaleTo(new Vector2(to), seconds, delay);

        public Tween ScaleTo(Vector2 to, float seconds, float delay = 0) =>
            Tweens.To(transform, () => transform.Scale, v => transform.Scale = v, to, seconds, delay);

        /// <summary>Rotates to an angle in degrees, in the shorter direction.</summary>
        public Tween TurnTo(float to, float seconds, float delay = 0) =>
            Tweens.Start(transform, new TweenValue<float>(
                () => transform.Angle, v => transform.Angle = v, to, InterpolateAngle, static (a, b) => MathF.Abs(AngleDifference(a, b))),
                seconds,
                delay);
    }

    private static float AngleDifference(float from, float to) => (((to - from) % 360) + 540) % 360 - 180;

    private static float InterpolateAngle(float from, float to, float progress) => from + AngleDifference(from, to) * progress;
}
