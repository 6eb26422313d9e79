namespace Fernhallow;

/// <summary>Takes pictures of the screen at the end of a frame.</summary>
public sealed class ScreenTaker : Component
{
    public static ScreenTaker? instance => Scenes.The<ScreenTaker>();

    public void CaptureScreen(Action<Texture> onShotComplete)
    {
        Log.Info($"{this}-CaptureScreen");
        Run(Capture(static () => new RectF(Vector2.Zero, Screen.Size), onShotComplete, "ScreenCapture"));
    }

    /// <summary>Takes a picture of the part of the screen that a UI object covers.</summary>
    public void CaptureRect(SceneObject screenArea, Action<Texture> onShotComplete)
    {
        Log.Info($"{this}-CaptureRect");
        Run(Capture(() => AreaOf(screenArea), onShotComplete, "RectCapture"));
    }

    public void CaptureRect(Vector2 screenMin, Vector2 screenMax, Action<Texture> onShotComplete)
    {
        Log.Info($"{this}-CaptureRect");
        Run(Capture(() => new RectF(screenMin, screenMax), onShotComplete, "RectCapture"));
    }

    /// <summary>Takes a picture of the part of the screen that an object in the world covers, as a camera sees it.</summary>
    public void CaptureRectPerspective(SceneObject screenArea, Action<Texture> onShotComplete, Camera camera)
    {
        Log.Info($"{this}-CaptureRect");
        Run(Capture(() =>
        {
            var areaTransform = screenArea.Transform;
            return new RectF(camera.ToScreen(areaTransform.ToWorld(areaTransform.Bounds.Min)),
                camera.ToScreen(areaTransform.ToWorld(areaTransform.Bounds.Max)));
        }, onShotComplete, "RectCapturePerspective"));
    }

    /// <summary>Rounds the position and the size of a rectangle to whole pixels. Halves are rounded to the nearest even number.</summary>
    internal static RectF RoundToPixels(RectF area)
    {
        var size = new Vector2(MathF.Round(area.Width, MidpointRounding.ToEven), MathF.Round(area.Height, MidpointRounding.ToEven));
        var corner = new Vector2(MathF.Round(area.Min.X), MathF.Round(area.Min.Y));
        return new RectF(corner, corner + size);
    }

    private static RectF AreaOf(SceneObject area)
    {
        var areaTransform = area.Transform;
        return new RectF(areaTransform.ToScreen(areaTransform.Bounds.Min), areaTransform.ToScreen(areaTransform.Bounds.Max));
    }

    private IEnumerator<Wait> Capture(Func<RectF> area, Action<Texture> onShotComplete, string step)
    {
        yield return Wait.EndOfFrame;
        var picture = FrameCapture.ReadPixels(RoundToPixels(area()));
        Log.Info($"{this}-{step}");
        onShotComplete(picture);
    }
}
